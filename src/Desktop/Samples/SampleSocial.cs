using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.Desktop;

/// <summary>
/// Opens the screens about friends, tribes, rankings and messages, with the data that the local server has for a new city.
/// </summary>
static class SampleSocial
{
    public static InboxMessage News =>
        new(7, 1, "", (short)MESSAGE_ANNOUNCEMENT, "sobrel://open?screen=inbox", "cup", "inbox_rankings", 0, 0);

    static Navigator Navigator => Navigator.instance!;

    public static void OpenInbox() => Navigator.Push(Navigator.ScreenType.inbox);

    public static void OpenClub(FriendListView.Type tab) => Navigator.Push(Navigator.ScreenType.club,
        new(SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club), new() { ["selectedTab"] = (int)tab }));

    public static void OpenTribe(TribeBaseView.Type tab) =>
        Navigator.Push(Navigator.ScreenType.tribe, new(new Dictionary<string, object> { ["selectedTab"] = (int)tab }));

    public static void OpenOtherTribe() =>
        Navigator.Push(Navigator.ScreenType.tribeprofile, new(new Dictionary<string, object> { ["tribeId"] = 2 }));

    /// <summary>Opens the tribe screen as it is for a player without a tribe.</summary>
    /// <remarks>The server still considers the player a member, so its messages about the tribe are ignored.</remarks>
    public static void HideTribe()
    {
        var tribe = Player.instance!.tribe!;
        tribe.DataChanged += _ =>
        {
            if (tribe.tribeData != null)
                tribe.RemoveTribeData();
        };
        tribe.RemoveTribeData();
        OpenTribe(TribeBaseView.Type.create);
    }

    public static void OpenRankings(RankingTab.Types tab) =>
        Navigator.Push(Navigator.ScreenType.allrankings, new(new Dictionary<string, object> { ["selectedTab"] = tab }));

    public static void GiveGift() => PopupManager.instance!.Add(PopupManager.PopupType.giftMessage, new Dictionary<string, object>
    {
        ["inboxMessage"] = new InboxMessage(7, 1, "mentor", (short)MESSAGE_EVENT_BROADCAST_GIFT, "celebration", "",
            "inbox_broadcast_gift_thanks", 0, 0),
        ["rewards"] = new Requirements { new("gem", 5), new("carrot", 3) },
    });
}
