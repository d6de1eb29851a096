using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>On all pages, popups and cards.</summary>
public sealed class PressTests : LifeTest
{
    /// <summary>A wagon answers presses itself, and the row of an achievement has no use for them.</summary>
    static readonly Type?[] rowsInRows = [typeof(PortOrderItemRenderer), typeof(RewardItemRenderer)];

    readonly SortedSet<string> faults = [];

    /// <summary>Any row takes them, also one that only shows something: on a button it stands in a group that catches no touches.</summary>
    [Fact]
    public void NothingOnAButtonSwallowsItsPresses()
    {
        foreach (var sample in Showcase.Names.Except(["gallery", "arrow", "arrow-in-city"]))
        {
            if (!Enum.TryParse<PopupManager.PopupType>(sample, out _))
                Reload(); // the last one may have changed the city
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
        const int Points = 7; // in each line, and as many lines
        foreach (var button in App.Scenes.FindAll<IPointerClick>().Select(part => ((Component)part).SceneObject).Where(part => part.Name != "Overlay"))
        {
            var (area, around) = (button.Box.WorldRectangle, button.Parent!.Tree(includeInactive: false).ToHashSet());
            for (var i = 0; i < Points * Points; i++)
            {
                var hit = App.Ui.ObjectAt(new(
                    float.Lerp(area.Left, area.Right, (i % Points + 0.5f) / Points), float.Lerp(area.Bottom, area.Top, (i / Points + 0.5f) / Points)));
                if (hit == null || !around.Contains(hit))
                    continue; // it is covered or scrolled away
                var taker = hit.GetInParents<IPointerClick>() as Component;
                if (taker is not Control && taker?.SceneObject != button && !rowsInRows.Contains(taker?.GetType()))
                    faults.Add($"{sample}: {hit.Name} lies on {button.Name}");
            }
        }
    }
}
