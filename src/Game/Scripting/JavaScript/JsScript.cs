/*
 * Lets C# code call functions of the JavaScript program by name. The nested static classes mirror
 * the program's objects, and each method passes the dotted path of its function, with its
 * arguments, to the private Call method. Call looks up the current JsScriptEngine and awaits the
 * result, so an engine must exist before a method is used. The paths are plain strings that the
 * compiler cannot check: if a function is renamed in the program, its string here must change too,
 * while renaming only the C# method has no effect on what is called.
 */
namespace Pellorin.Scripting;

/// <summary>Calls the functions of the server's JavaScript program. Each method is named after the function that it calls.</summary>
/// <remarks>Each call runs on the program's own thread. The returned task contains the unchanged result, or the error.</remarks>
public static class JsScript
{
    /// <summary>
    /// The arguments are sent by position and nulls are kept: a = null and b = 5 arrive as the list
    /// [null, 5].
    /// </summary>
    public static Task<JsScriptValue> initObjFromInterfaceAsync(object? a, object? b) => Call("initObjFromInterface", a, b);
    /// <summary>
    /// Several functions are called init, and only the path tells them apart: this one is global,
    /// while "QuestController.init" belongs to an object.
    /// </summary>
    public static Task<JsScriptValue> initAsync() => Call("init");

    public static class TimeHelper
    {
        /// <summary>
        /// The result is a JsScriptValue rather than a number, because nothing here converts it.
        /// The caller has to read the timestamp out of it.
        /// </summary>
        public static Task<JsScriptValue> GetStartOfTodayTimestampAsync() => Call("TimeHelper.GetStartOfTodayTimestamp");
    }

    public static class TutorialController
    {
        public static Task<JsScriptValue> initAsync() => Call("TutorialController.init");
        public static Task<JsScriptValue> stepActionFinishedAsync() => Call("TutorialController.stepActionFinished");
        public static Task<JsScriptValue> stepActionFinishedForTokenAsync(object? token) =>
            Call("TutorialController.stepActionFinishedForToken", token);
        /// <summary>
        /// The answer describes the program at the moment when the call ran. Other calls may have
        /// changed that state before the awaiting code continues.
        /// </summary>
        public static Task<JsScriptValue> isTouchDownAsync() => Call("TutorialController.isTouchDown");
        public static Task<JsScriptValue> touchDownAsync() => Call("TutorialController.touchDown");
        public static Task<JsScriptValue> touchUpAsync() => Call("TutorialController.touchUp");
        public static Task<JsScriptValue> processEventAsync(object? ev) => Call("TutorialController.processEvent", ev);
        public static Task<JsScriptValue> heartbeatAsync() => Call("TutorialController.heartbeat");
        public static Task<JsScriptValue> isEnabledAsync() => Call("TutorialController.isEnabled");
        public static Task<JsScriptValue> canOldTutorialStartAsync() => Call("TutorialController.canOldTutorialStart");
        public static Task<JsScriptValue> stepCompletedAsync(object? item) => Call("TutorialController.stepCompleted", item);
    }

    public static class Lib
    {
        public static class MD5
        {
            /// <summary>
            /// JavaScript names are case-sensitive, so MD5 (the object) and md5 (its function) must
            /// keep their different spelling in the path.
            /// </summary>
            public static Task<JsScriptValue> md5Async(object? s) => Call("Lib.MD5.md5", s);
        }
    }

    public static class QuestController
    {
        /// <summary>
        /// Nothing in this class checks this state before it makes the other calls, so their order
        /// is up to the caller.
        /// </summary>
        public static Task<JsScriptValue> isInitializedAsync() => Call("QuestController.isInitialized");
        public static Task<JsScriptValue> initAsync() => Call("QuestController.init");
        public static Task<JsScriptValue> getCafebazaarInitialQuestIdAsync() => Call("QuestController.getCafebazaarInitialQuestId");
        /// <summary>
        /// The program never sees the C# parameter name, only the value and its position.
        /// </summary>
        public static Task<JsScriptValue> processEventAsync(object? _event) => Call("QuestController.processEvent", _event);
        public static Task<JsScriptValue> collectRewardAsync(object? id) => Call("QuestController.collectReward", id);
        public static Task<JsScriptValue> getQuestAsync(object? id) => Call("QuestController.getQuest", id);
        public static Task<JsScriptValue> getAllQuestsWithStateAsync(object? questStateStr) =>
            Call("QuestController.getAllQuestsWithState", questStateStr);
        public static Task<JsScriptValue> getAllQuestIdsWithStateAsync(object? questStateStr) =>
            Call("QuestController.getAllQuestIdsWithState", questStateStr);
        public static Task<JsScriptValue> getAllQuestIdsToShowAsync() => Call("QuestController.getAllQuestIdsToShow");
        public static Task<JsScriptValue> getAllVisibleQuestIdsWithStateAsync(object? questStateStr) =>
            Call("QuestController.getAllVisibleQuestIdsWithState", questStateStr);
        /// <summary>
        /// The state must come before the type. Both are of type object, so the compiler would not
        /// notice if they were swapped.
        /// </summary>
        public static Task<JsScriptValue> getAllQuestIdsWithStateAndTypeAsync(object? questStateStr, object? questType) =>
            Call("QuestController.getAllQuestIdsWithStateAndType", questStateStr, questType);
        public static Task<JsScriptValue> getAllQuestIdsAsync() => Call("QuestController.getAllQuestIds");
        public static Task<JsScriptValue> fillAllQuestsToRecordAsync(object? quest) => Call("QuestController.fillAllQuestsToRecord", quest);
        public static Task<JsScriptValue> checkExpiryAsync() => Call("QuestController.checkExpiry");
        public static Task<JsScriptValue> isQuestButtonVisibleAsync() => Call("QuestController.isQuestButtonVisible");
        public static Task<JsScriptValue> cafebazaarEventMetadataKeyAsync() => Call("QuestController.cafebazaarEventMetadataKey");
    }

    /// <summary>
    /// Inside JsScript, the simple name Player means this class and hides the game's own Player
    /// type.
    /// </summary>
    public static class Player
    {
        public static Task<JsScriptValue> networkEventAddedAsync(object? _event) => Call("Player.networkEventAdded", _event);
        public static Task<JsScriptValue> levelUpAsync(object? _newLevel) => Call("Player.levelUp", _newLevel);
    }

    public static class Tests
    {
        public static class ResourceCountMultiplier
        {
            public static Task<JsScriptValue> getResourceCountMultiplierAsync() =>
                Call("Tests.ResourceCountMultiplier.getResourceCountMultiplier");
        }

        public static class Tutorial2
        {
            public static Task<JsScriptValue> isTutorial2GroupAsync() => Call("Tests.Tutorial2.isTutorial2Group");
            public static Task<JsScriptValue> IsInTestAsync() => Call("Tests.Tutorial2.IsInTest");
        }

        public static class NewTutorial
        {
            public static Task<JsScriptValue> isNewTutorialGroupAsync() => Call("Tests.NewTutorial.isNewTutorialGroup");
        }
    }

    public static class InviteFriendsController
    {
        public static Task<JsScriptValue> getInviteFriendsAsync() => Call("InviteFriendsController.getInviteFriends");
    }

    public static class Shop
    {
        public static class Packs
        {
            public static Task<JsScriptValue> registerPackAsync(object? setId, object? pack) =>
                Call("Shop.Packs.registerPack", setId, pack);
            public static Task<JsScriptValue> getPackSetWithProperDiscountAsync(object? key) =>
                Call("Shop.Packs.getPackSetWithProperDiscount", key);
            public static Task<JsScriptValue> getPackByKeyAsync(object? key) => Call("Shop.Packs.getPackByKey", key);
            public static Task<JsScriptValue> getPackByKeyJsonAsync(object? key) => Call("Shop.Packs.getPackByKeyJson", key);
            public static Task<JsScriptValue> initPacksAsync() => Call("Shop.Packs.initPacks");
        }

        /// <summary>
        /// This controller lies within Shop, so its paths have three parts, whereas those of
        /// QuestController have two.
        /// </summary>
        public static class ShopController
        {
            public static Task<JsScriptValue> isNewShopEnabledAsync() => Call("Shop.ShopController.isNewShopEnabled");
            public static Task<JsScriptValue> getTabsVisibilityStatesAsync() => Call("Shop.ShopController.getTabsVisibilityStates");
            public static Task<JsScriptValue> bonusArrivalTimeAsync() => Call("Shop.ShopController.bonusArrivalTime");
            public static Task<JsScriptValue> discountAmountAsync() => Call("Shop.ShopController.discountAmount");
            public static Task<JsScriptValue> bonusDeadlineAsync() => Call("Shop.ShopController.bonusDeadline");
            public static Task<JsScriptValue> initAsync() => Call("Shop.ShopController.init");
            public static Task<JsScriptValue> consumeFinishedAsync(object? packKey) => Call("Shop.ShopController.consumeFinished", packKey);
            /// <summary>
            /// Returns a task like the other methods, although its name lacks the Async suffix, so
            /// it must be awaited too.
            /// </summary>
            public static Task<JsScriptValue> inSpecialSelling() => Call("Shop.ShopController.inSpecialSelling");
        }
    }

    public static class Analytics
    {
        public static class AnalyticsController
        {
            public static Task<JsScriptValue> smartlookRecordSessionEnabledAsync() =>
                Call("Analytics.AnalyticsController.smartlookRecordSessionEnabled");
        }
    }

    /// <summary>
    /// A single argument of type object is always wrapped in a new array, even if it is null or is
    /// itself an array. For example, getQuestAsync(null) sends one null argument, whereas
    /// initAsync() sends an empty list.
    /// </summary>
    static async Task<JsScriptValue> Call(string function, params object?[] arguments)
    {
        // The engine is looked up at each call and not kept. Because the method is async, this
        // exception does not reach the caller directly but ends up in the returned task, so a
        // caller that ignores the task does not notice it.
        var engine = JsScriptEngine.instance ?? throw new InvalidOperationException("No JsScriptEngine exists in this session.");
        // Awaiting here also passes a failure of the engine's task on to the returned one.
        return await engine.ExecuteFunctionAsync(function, arguments);
    }
}
