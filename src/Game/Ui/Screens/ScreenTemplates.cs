/*
 * Fills the template table that maps a text key to a function that builds a scene object. Register
 * passes each screen's Build method to Add, which derives the key from the screen type, while the
 * two draggable icons go into the table directly under fixed keys. Registering builds nothing,
 * since only the functions are stored.
 */
using static Pellorin.Ui.Navigator;

namespace Pellorin.Ui;

/// <summary>Registers the functions that build the screens, and the icons of products that the player drags out of these screens.</summary>
static class ScreenTemplates
{
    public static void Register()
    {
        Add(ScreenType.tribe, TribeScreen.Build);
        Add(ScreenType.tribeprofile, TribeProfileScreen.Build);
        Add(ScreenType.inbox, InboxScreen.Build);
        Add(ScreenType.club, ClubScreen.Build);
        Add(ScreenType.inviteFriends, InviteFriendScreen.Build);
        Add(ScreenType.allrankings, AllRankingsScreen.Build);
        Add(ScreenType.harbor, HarborScreen.Build);
        Add(ScreenType.coop, CoopScreen.Build);
        Add(ScreenType.coopship, CoopShipScreen.Build);
        Add(ScreenType.purchase, PurchaseScreen.Build);
        Add(ScreenType.webview, WebViewScreen.Build);
        Add(ScreenType.purchasepromote, PurchasePromoteScreen.Build);
        // The key follows the screen type and not the class, so this screen is stored as
        // "bobbypromote_Screen".
        Add(ScreenType.bobbypromote, RovuvPromoteScreen.Build);
        Add(ScreenType.settings, SettingsScreen.Build);
        Add(ScreenType.order, OrderScreen.Build);
        Add(ScreenType.caravansary, CaravansaryScreen.Build);
        Add(ScreenType.tradecenter, TradeCenterScreen.Build);
        Add(ScreenType.factorysingle, FactorySingleScreen.Build);
        Add(ScreenType.factoryqueued, FactoryQueuedScreen.Build);
        Add(ScreenType.storage, StorageScreen.Build);
        Add(ScreenType.menu, MenuScreen.Build);
        Add(ScreenType.construction, ConstructionScreen.Build);
        Add(ScreenType.editmode, EditModeScreen.Build);
        Add(ScreenType.buildinginfo, BuildingInfoScreen.Build);
        Add(ScreenType.residency, ResidencyScreen.Build);
        Add(ScreenType.obstacle, ObstacleScreen.Build);
        Add(ScreenType.decoration, DecorationScreen.Build);
        Add(ScreenType.quest, QuestScreen.Build);
        // These keys bypass Add because they have no screen type and must not get its suffix. The
        // lambda creates a new draggable at each call, so the icons built from it share no
        // instance.
        Templates.Add("ProductDraggable", () => BaseProductDraggable.Build(new SingleProductDraggable()));
        Templates.Add("QueueProductDraggable", () => BaseProductDraggable.Build(new QueueProductDraggable()));
    }

    /// <summary>
    /// Joins the type's name, with its exact casing, and a suffix: ScreenType.inviteFriends becomes
    /// "inviteFriends_Screen". Renaming a member of ScreenType therefore also changes the key.
    /// </summary>
    internal static void Add(ScreenType type, Func<Engine.SceneObject> build) => Templates.Add(type + "_Screen", build);
}
