/*
 * Opens sample popups and one costly upgrade in each shipped language, and fails with the names of
 * those whose contents are cut off at the top or bottom. For each language the test sets the
 * locale and reloads, then hands one opening action at a time to Look, which fills the error
 * labels, lets time pass, measures with ShowsAll and closes the popups again. The names collect in
 * one list that is asserted only at the end, so a single run reports every popup that does not
 * fit.
 */
using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>In the lowest window, and in each language.</summary>
public sealed class PopupRoomTests : LifeTest
{
    /// <summary>Longer than any window: these scroll.</summary>
    static readonly string[] longLists = ["donateRequest", "achievement"];

    static readonly string[] samples = [.. Showcase.Names.Except(longLists)
        .Where(name => Enum.TryParse<PopupManager.PopupType>(name, out _) || name is "gift" || name.StartsWith("account-"))];

    [Fact]
    public void PopupsShowAllAmountsErrorsAndButtons()
    {
        var cut = new List<string>();
        foreach (var language in Localization.Shipped)
        {
            Localization.instance!.locale = language;
            Reload();
            foreach (var sample in samples)
                Look($"{sample} in {language}", () => Showcase.Open(sample));
            Look($"an upgrade in {language}", OpenUpgrade);
        }
        Assert.True(cut.Count == 0, string.Join("\n", cut));

        void Look(string name, Action open)
        {
            open();
            // The newest popup is the last in the list, so the action must have opened one; on an
            // empty list this index throws.
            var popup = PopupManager.instance!.openPopups[^1];
            foreach (var error in popup.SceneObject.GetAllInChildren<Label>().Where(label => label.Color == Kit.Alarm))
                error.Get<TextLocalization>()!.SetText(true, "confirmation_code_failed_404");
            Pass(0.3, frame: 0.1);
            if (!ShowsAll(popup.content!))
                cut.Add(name);
            PopupManager.instance.RemoveAll();
        }
    }

    /// <summary>As many items as any costs, and more words than any upgrade has.</summary>
    static void OpenUpgrade() => PopupManager.instance!.Add(PopupManager.PopupType.confirmRequirements, new Dictionary<string, object>
    {
        ["title"] = "gem_use_header", ["message"] = "vandrel_register_phone_message", ["buttonText"] = "button_text_upgrade", ["time"] = 500,
        ["requirements"] = new Requirements { new("money", 60000), new("axe", 15), new("trowel", 10), new("hammer", 6) },
    });

    /// <summary>Only a long text may scroll.</summary>
    static bool ShowsAll(SceneObject sheet) =>
        sheet.Children.Where(part => part.Active && !part.Box.Floats).All(part => Lies(part.Box, sheet.Box))
        && sheet.GetAllInChildren<ScrollView>().All(view => view.Content!.Get<Label>() is { } text && text.Color != Kit.Alarm
            ? view.Box.Height > 100 || Lies(text.Box, view.Box) : Lies(view.Content!.Box, view.Box));

    /// <summary>
    /// Compares heights only, with bottom as the smaller value. For an outer box from 0 to 100, a
    /// part from -0.4 to 100.4 still lies inside, but one that starts at -0.5 does not.
    /// </summary>
    static bool Lies(Box inner, Box outer)
    {
        const float Nothing = 0.5f;
        var (part, all) = (inner.WorldRectangle, outer.WorldRectangle);
        return part.Bottom > all.Bottom - Nothing && part.Top < all.Top + Nothing;
    }
}
