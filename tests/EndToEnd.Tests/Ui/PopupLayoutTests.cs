using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>Tests whether the contents of popups fit into a low window, in each language.</summary>
public sealed class PopupLayoutTests : GameplayTest
{
    /// <summary>The popups with lists that are longer than any window, so that they must scroll.</summary>
    static readonly string[] longLists = ["donateRequest", "achievement"];

    static readonly string[] samples = [.. Showcase.Names.Except(longLists)
        .Where(name => Enum.TryParse<PopupManager.PopupType>(name, out _) || name is "gift" || name.StartsWith("account-"))];

    [Fact]
    public void Popups_show_all_amounts_errors_and_buttons_in_each_language()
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
            var popup = PopupManager.instance!.openPopups[^1];
            foreach (var error in popup.SceneObject.GetAllInChildren<Label>().Where(label => label.Color == Kit.Alarm))
                error.Get<TextLocalization>()!.SetText(true, "confirmation_code_failed_404");
            Pass(0.3, frame: 0.1);
            if (!ShowsAll(popup.content!))
                cut.Add(name);
            PopupManager.instance.RemoveAll();
        }
    }

    /// <summary>
    /// Opens an upgrade popup with as many items as the most expensive upgrade has, and with a longer text than any upgrade has.
    /// </summary>
    static void OpenUpgrade() => PopupManager.instance!.Add(PopupManager.PopupType.confirmRequirements, new Dictionary<string, object>
    {
        ["title"] = "gem_use_header", ["message"] = "vandrel_register_phone_message", ["buttonText"] = "button_text_upgrade",
        ["time"] = 500,
        ["requirements"] = new Requirements { new("money", 60000), new("axe", 15), new("trowel", 10), new("hammer", 6) },
    });

    /// <summary>Whether all parts of a popup are visible. Only a long text may scroll.</summary>
    static bool ShowsAll(SceneObject sheet) =>
        sheet.Children.Where(part => part.Active && !part.Box.IgnoresLayout).All(part => Lies(part.Box, sheet.Box))
        && sheet.GetAllInChildren<ScrollView>().All(view => view.Content!.Get<Label>() is { } text && text.Color != Kit.Alarm
            ? view.Box.Height > 100 || Lies(text.Box, view.Box) : Lies(view.Content!.Box, view.Box));

    static bool Lies(Box inner, Box outer)
    {
        const float Nothing = 0.5f;
        var (part, all) = (inner.WorldRectangle, outer.WorldRectangle);
        return part.Bottom > all.Bottom - Nothing && part.Top < all.Top + Nothing;
    }
}
