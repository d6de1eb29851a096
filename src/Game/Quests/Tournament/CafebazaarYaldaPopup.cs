namespace Pellorin.Quests;

/// <summary>Explains the app store's tournament to a player who has never taken part, and can start it.</summary>
/// <remarks>The popup's data contains the id of the quest as "quest", and the quest's description as "description".</remarks>
public sealed class CafebazaarYaldaPopup : BasePopup
{
    readonly TextLocalization description = new();
    readonly Button startButton = new();

    public static SceneObject Build()
    {
        var popup = new CafebazaarYaldaPopup();
        return PopupFrame.Build(popup, new("unlock_quest_popup_title"),
            PopupFrame.Buttons(Kit.Icon("cup", 110)),
            Kit.Paragraph(popup.description),
            Kit.Paragraph(new("unlock_quest_popup_message"), 24),
            PopupFrame.Buttons(
                Kit.Button("blue", new("tournament_more_button"), new(CafebazaarInfoPopup.OpenLandingPage)),
                Kit.Button("green", new("tournament_start_button"), popup.startButton)),
            PopupFrame.CloseButton(new(popup.Close)));
    }

    public override void Open(object? data)
    {
        base.Open(data);
        QuestItemRenderer.ShowText(description, Read("description", "")!);
    }

    protected override void OnStarted() => startButton.Clicked += () => this.Begin(StartButton_Click);

    async Task StartButton_Click()
    {
        try
        {
            if (await BazaarGameHub.instance!.Connect())
                await QuestController.instance!.UnlockQuest(bundle!["quest"].ToString()!);
        }
        finally
        {
            Close();
        }
    }
}
