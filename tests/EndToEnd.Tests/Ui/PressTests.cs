using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>Tests the buttons on all pages, popups and tooltips.</summary>
public sealed class PressTests : GameplayTest
{
    /// <summary>
    /// Types of list rows that may cover a button. A wagon handles presses itself, and the row of a reward does not need them.
    /// </summary>
    static readonly Type?[] rowsInRows = [typeof(PortOrderItemRenderer), typeof(RewardItemRenderer)];

    readonly SortedSet<string> faults = [];

    /// <summary>
    /// Every list row catches touches, even if it only displays something. On a button, such rows must be in a group that ignores touches.
    /// </summary>
    [Fact]
    public void Nothing_on_a_button_blocks_its_presses()
    {
        ExpectedErrors = "Received orders have less"; // Some samples replace all customers.
        foreach (var sample in Showcase.Names.Except(["arrow", "arrow-in-city"]))
        {
            if (!Enum.TryParse<PopupManager.PopupType>(sample, out _))
                Reload(); // The previous sample may have changed the city.
            Showcase.Open(sample);
            Pass(2.5, frame: 0.1);
            Look(sample);
            PopupManager.instance!.RemoveAll();
            Pass(0.5);
            if (App.Scenes.Find<BaseToolTipTrigger>() is { } explained)
                Touch(explained.SceneObject.Box.WorldRectangle.Middle, frames: 60);
            Look(sample);
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    void Look(string sample)
    {
        const int Points = 7; // The number of tested points in each row, and the number of rows.
        foreach (var button in App.Scenes.FindAll<IPointerClick>().Select(part => ((Component)part).SceneObject)
            .Where(part => part.Name != "Overlay"))
        {
            var (area, around) = (button.Box.WorldRectangle, button.Parent!.Tree(includeInactive: false).ToHashSet());
            for (var i = 0; i < Points * Points; i++)
            {
                var hit = App.Ui.ObjectAt(new(
                    float.Lerp(area.Left, area.Right, (i % Points + 0.5f) / Points),
                    float.Lerp(area.Bottom, area.Top, (i / Points + 0.5f) / Points)));
                if (hit == null || !around.Contains(hit))
                    continue; // The button is covered or scrolled out of view at this point.
                var taker = hit.GetInParents<IPointerClick>() as Component;
                if (taker is not Control && taker?.SceneObject != button && !rowsInRows.Contains(taker?.GetType()))
                    faults.Add($"{sample}: {hit.Name} blocks presses on {button.Name}");
            }
        }
    }
}
