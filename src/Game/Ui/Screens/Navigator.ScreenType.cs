namespace Pellorin.Ui;

public sealed partial class Navigator
{
    /// <summary>The types of screens, whose names are also used by templates ("settings_Screen") and links.</summary>
    /// <remarks>The numbers must not change.</remarks>
    public enum ScreenType
    {
        none = 0,
        menu = 1,
        factorysingle = 2,
        factoryqueued = 3,
        storage = 4,
        residency = 5,
        order = 6,
        settings = 7,
        purchase = 8,
        allrankings = 9,
        obstacle = 10,
        decoration = 11,
        construction = 12,
        club = 13,
        caravansary = 14,
        harbor = 15,
        townhall = 16,
        buildinginfo = 17,
        inbox = 18,
        tradecenter = 19,
        editmode = 20,
        tribe = 21,
        coopship = 22,
        coop = 23,
        tribeprofile = 24,
        webview = 25,
        purchasepromote = 26,
        bobbypromote = 27,
        quest = 28,
        inviteFriends = 29,
    }
}
