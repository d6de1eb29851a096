/*
 * Builds a popup whose buttons either open the tournament page set in the app configuration or
 * connect to the game hub and then show the last tournament's ranking.
 */
namespace Pellorin.Quests;

/// <summary>Explains how the ranking of the app store's tournament works, and can open that ranking.</summary>
public sealed class CafebazaarInfoPopup : BasePopup
{
    public static SceneObject Build()
    {
        var popup = new CafebazaarInfoPopup();
        return PopupFrame.Build(popup, new("unlock_quest_popup_title"),
            PopupFrame.Buttons(Kit.Icon("cup", 110)),
            Kit.Paragraph(new("cafebazaar_info_ranking")),
            PopupFrame.Buttons(
                Kit.Button("blue", new("tournament_more_button"), new(OpenLandingPage)),
                Kit.Button("green", new("tournament_ranking_button"), new(() => popup.Begin(ShowRanking)))),
            PopupFrame.CloseButton(new(popup.Close)));
    }

    /// <summary>
    /// Needs no instance of this popup, because CafebazaarYaldaPopup passes it to its own button
    /// too.
    /// </summary>
    internal static void OpenLandingPage()
    {
        var url = _appController.appConfig.tournament;
        if (url == "")
        {
            Qeltlogger.LogInfo("No url to open");
            return;
        }
        Qeltlogger.LogInfo("Opening url: " + url);
        GUIUtils.OpenURL(url);
    }

    /// <summary>
    /// The click does not await this task: Begin drops its exception if the popup is destroyed by
    /// then, and otherwise leaves it to LogFailure.
    /// </summary>
    static async Task ShowRanking()
    {
        var hub = BazaarGameHub.instance!;
        await hub.Connect();
        hub.ShowLastTournamentRanking();
        Qeltlogger.LogInfo((await hub.GetLastTournamentRanking()).StackTrace ?? "");
    }
}
