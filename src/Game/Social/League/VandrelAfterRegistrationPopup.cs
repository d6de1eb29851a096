/*
 * Leads from a finished registration to the ranking screen, whose tab is chosen from the player's
 * current event at the moment of the click.
 */
namespace Pellorin.Social;

/// <summary>Congratulates a player who has signed up for the sky cup, a competition for experience, and opens its ranking.</summary>
public sealed class VandrelAfterRegistrationPopup : BaseConfirmPopup
{
    public static SceneObject Build()
    {
        var popup = new VandrelAfterRegistrationPopup();
        return PopupFrame.Build(popup, new("vandrel_title"), Kit.Icon("sky-cup", 120),
            Kit.Paragraph(new("vandrel_congratulation_message")), Kit.Paragraph(new("vandrel_register_message"), 24),
            PopupFrame.Buttons(Kit.Button("green", new("vandrel_board_button"), popup.acceptButton = new())),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    /// <summary>
    /// Drops the argument, so the base class receives null whatever the caller passes.
    /// </summary>
    public override void Open(object? data) => base.Open(null);

    protected override void AcceptButton_clicked()
    {
        base.AcceptButton_clicked();
        // Maps the event name to a tab: "vandrel_paid" selects the paid ranking, while an unknown
        // or null name selects none instead of throwing.
        var tab = _player.loadedData.CurrentEventName switch
        {
            "vandrel_free" => RankingTab.Types.vandrel_free,
            "vandrel_paid" => RankingTab.Types.vandrel_paid,
            _ => RankingTab.Types.none,
        };
        // The screen gets its tab through the key "selectedTab", so the spelling must match what
        // the ranking screen reads.
        _navigator.Push(Navigator.ScreenType.allrankings, new(new Dictionary<string, object> { ["selectedTab"] = tab }));
    }
}
