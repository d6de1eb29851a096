/*
 * Holds lists of names as text and asks a ScriptEngine about them, to report the ones that get no
 * answer. Unanswered goes through the constants, formulas, attributes and events in that order,
 * and needs an engine that already has a script. Formulas and attributes are really evaluated,
 * with made-up arguments and a minimal game object, and an exception counts as no answer. Events
 * are only looked up in the syntax tree, so no handler runs. Names flattens the same lists without
 * their owners, so that a test can compare them with the texts in the game's code.
 */
using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>
/// Lists every name that the game requests from the server's rules, so that tests can find names that some rules do not define.
/// </summary>
static class RulesVocabulary
{
    /// <summary>
    /// Words splits this text at whitespace, so line breaks and indentation do not matter. A
    /// constant counts as undefined if GetConstant returns an empty text for it.
    /// </summary>
    static readonly string[] constants = Words("""
        NETWORK_BATCH_THRESHOLD NETWORK_BATCH_TIMEOUT NETWORK_BATCH_AGILE_TIMEOUT NETWORK_RETRY_COUNT
        HTTPREQUEST_TIMEOUT_INITIAL HTTPREQUEST_TIMEOUT_MULTIPLIER HTTPREQUEST_TIMEOUT_MAX
        FORCE_VERSION FORCE_VERSION_ANDROID FORCE_VERSION_IOS FORCE_VERSION_UWP
        NOTICE_VERSION NOTICE_VERSION_ANDROID NOTICE_VERSION_IOS NOTICE_VERSION_UWP
        SHORT_TERM_LOCAL_NOTIFICATION_PREFIX EVENT_STRESS_TEST_INTERVAL EVENT_STRESS_TEST_MAX_COUNT SMS_RESEND_MIN_DELAY
        FADE_IN_BUTTON_APPEARANCE_DELAY_TIME CHARACTER_BUILDER_IS_ACTIVE CHARACTER_COUNT_DEVIDER CHARACTER_SPAWN_DELAY
        BUILDING_ID CRYSTALLIN_SENSOR_ACTIVATOR CHAT_LAST_MESSAGE_IDS_COUNT REWARD_RANK INVITATION_CODE
        MAX_ACCOUNT_SWITCH_CONFIRMATION_COUNT CLIENT_LOG_UPLOAD_ENABLED CLIENT_SENTRY_LOG_ENABLED
        CLIENT_SENTRY_MIN_LOG_LEVEL_FOR_EVENT
        """);

    // Each formula with its arguments. An argument has the value 1 unless another value is given here.
    static readonly string[] formulas =
    [
        "get_proper_broker_hostname type region", "get_proper_broker_port type", "get_service_hostname service region",
        "construction_time_to_gem_relative total remaining", "time_to_gems_relative total remaining", "time_to_gems t",
        "simplified_animal_food_test", "near_slot_notification_time", "medium_slot_notification_time",
        "far_slot_notification_time", "short_term_reminder_notifications_enabled", "medium_term_reminder_notifications_enabled",
        "long_term_reminder_notifications_enabled", "event_stress_test_enabled", "pearl_missing_resource p c n=carrot",
        "pearl_missing_money m", "get_max_xp_by_level l", "get_extension_positions", "second_background_animation_test",
        "farming_test_01", "queue_pearl_req q u", "rovuv_offer_active", "order_delay n", "can_fill_orders_by_gem",
        "get_training_reward s", "mentor_character_test_group", "initial_story_test_group", "new_initial_buildings_test",
        "get_lumbrin_info_link", "get_remaining_time_weeklyLike", "is_player_in_lumbrin_event", "get_indicator_show_level t=GemIndicator",
        "get_indicator_hide_level t=GemIndicator", "special_offer_active", "second_background_hide_button", "background_music_test",
        "sound_periodic_check_interval",
    ];

    /// <summary>
    /// The key is the instance that is asked, and the value holds its attribute names, separated by
    /// whitespace. Names drops the key, so an attribute of two instances, such as unlockLevel of
    /// tribe and harbor, occurs there twice.
    /// </summary>
    static readonly Dictionary<string, string> attributes = new()
    {
        ["player"] = """
            maxXp dailyRewards levelUpRewards maxDailyRewardIteration gemsToReplaceByVideo priceMultiplier maxGiftsLimit
            maxFriendsLimit maxLevelForUsingInvitationCode invitationGemsForInviter invitationRedeemLevel orderCount
            orderQueuedSetsCount minimumZoomSize maximumZoomSize additionalZoomSize
            """,
        ["tribe"] = "requestDelayTime maxMembersLimitByLevel unlockLevel creationCost maxLevel upgradeRequirements",
        ["coop"] = "coopVersion timelimitBetweenShouts checkpointsScore checkpointsScore2 finalCoopReward finalCoopReward2",
        ["harbor"] = """
            unlockLevel rewardedPlayersCount modalOpenRefereshTimer modalCloseRefereshTimer rewardDataGatheringDelay
            finalLeaguePointReward
            """,
        ["league"] = "leagueList ranks",
        ["achievement"] = "achievements",
        ["gift"] = "giftRewards minimumTimeLimitBetweenGifts",
        ["store"] = """
            bundlePacks singleUseBundlePacksList bundleDiscountForUser specialBundleDiscountForUser bonusItems packs_by_discount
            """,
        ["adsController"] = "nativeBannerAdProviders adsVariablesPriortyByOS numberOfShow",
        ["tradeCenter"] = """
            tradePrice waitingCoolDown sellingCoolDown systemBuyRatio
            numOffers numPrimaryOffers numMediumOffers numExpertOffers
            minNumPrimaries maxNumPrimaries minNumMediums maxNumMediums minNumExperts maxNumExperts minNumRears maxNumRears
            minPrimariesRatio maxPrimariesRatio minMediumsRatio maxMediumsRatio minExpertsRatio maxExpertsRatio
            """,
        ["caravansary"] = "boostEnabled boostIsPermanent lineParams",
        ["storage"] = "systemSellRatio capacity canUpgradeLevel",
        ["club"] = "giversDisplayOpportunity helpersDisplayOpportunity",
        ["tutorialLogic"] = "tutorialEvents tutorialStepsForVersion",
        ["map"] = "boundariesMultiplier boundaryTopLeftX boundaryTopLeftY boundaryBottomRightX boundaryBottomRightY",
        ["harborShip"] = ShipAttributes("harborShip"),
        ["coopShip"] = ShipAttributes("coopShip"),
    };

    // These attributes must exist in every instance of the model.
    static readonly Dictionary<string, string> attributesByModel = new()
    {
        ["building"] = """
            constructionLimit unlockLevel constructionTime constructionRequirements firstRequiredPopulation requiredPopulation
            openingReward xpGain maxLevel upgradable upgradeRequirements upgradeCost refundRate tileX tileY
            """,
        ["residency"] = "population thisLevelAddedPopulation nextLevelAddedPopulation startPopulationValue",
        ["factory"] = """
            isSingleFactory availableProducts maxQueues maxStorage queueLimit storageLimit single collectItemCount
            levelForInteractCount previousInteractCheckpoint nextInteractCheckpoint
            """,
        ["product"] = "unlockLevel isAvailableForFactories productionLevel productionTime price cost xp requirements",
    };

    // An event belongs to an instance or, like those of "building", to a model.
    static readonly string[] events =
    [
        "building.OnCreateStarted", "building.OnUpgrade", "building.OnOpen", "building.OnMove", "building.OnDestroy",
        "factory.OnCollect", "factory.OnCreateProductFinished", "extension.OnUpgradeCompleted", "storage.OnSystemSell",
        "tradeCenter.OnSystemBuy",
        "harbor.OnHarborCollectReward", "harbor.OnCoopShipLoadSlot", "player.OnTrainingProceed", "player.OnLevelUp",
        "player.OnDailyRewardCollect", "achievement.OnAchievementRewardCollect", "tribe.OnCreate", "tribe.OnUpgrade",
        "tribe.OnDonate", "gift.OnGiftCollect", "store.OnExchange",
    ];

    /// <summary>All names except those of events, without the instance or model that they belong to.</summary>
    public static IEnumerable<string> Names =>
        [.. constants, .. formulas.Select(formula => Words(formula)[0]), .. attributes.Values.Concat(attributesByModel.Values)
            .SelectMany(Words)];

    /// <summary>Returns the names that the rules do not define, in the form "order_delay", "player.maxXp" or "store.OnExchange".</summary>
    public static IEnumerable<string> Unanswered(ScriptEngine engine) =>
    [
        .. constants.Where(name => engine.GetConstant(name) == ""),
        .. formulas.Select(Words).Where(words => !IsAnswered(() => Evaluate(engine, words))).Select(words => words[0]),
        .. attributes.SelectMany(pair => Missing(engine, pair.Key, pair.Value)),
        .. attributesByModel.SelectMany(pair =>
            engine.GetAllInstancesOfModel(pair.Key).SelectMany(instance => Missing(engine, instance, pair.Value))),
        .. events.Where(name => !HasEvent(engine.Script!, name.Split('.'))),
    ];

    /// <summary>
    /// The first word is the formula's name and the others are its arguments:
    /// "pearl_missing_resource p c n=carrot" passes p and c as "1" and n as "carrot". The values
    /// are texts, but a numeric text such as "1" still works in arithmetic. A value cannot contain
    /// a space, because Words would split it.
    /// </summary>
    static Variant Evaluate(ScriptEngine engine, string[] words) =>
        engine.EvaluateFormula(words[0],
            [.. words.Skip(1).Select(argument => argument.Split('='))
                .Select(pair => (pair[0], new Variant(pair.ElementAtOrDefault(1) ?? "1")))]);

    /// <summary>
    /// Each name gets a new context, because local variables that an attribute defines stay in the
    /// context and could otherwise answer for a name that is asked later. The result has the form
    /// "egg.cost".
    /// </summary>
    static IEnumerable<string> Missing(ScriptEngine engine, string instance, string names) => Words(names)
        .Where(name => !IsAnswered(() => engine.GetVariable("@" + name, Question(instance))))
        .Select(name => $"{instance}.{name}");

    /// <summary>
    /// Supplies the arguments that attributes may read besides the variables of the instance.
    /// Reading a variable that is not there throws, so an attribute that needs an argument missing
    /// from this list is reported as undefined, even if the rules contain it.
    /// </summary>
    static ExecutionContext Question(string instance)
    {
        var question = new ExecutionContext(instance, new Anything());
        question.Arguments["level"] = new(0); // The game passes the level when it requests times and experience.
        question.Arguments["interactCount"] = new(0);
        question.Arguments["tribeLevel"] = question.Arguments["phase"] = new(1);
        question.Arguments["localRank"] = question.Arguments["totalShipMembers"] = new(1);
        question.Arguments["globalDiscount"] = question.Arguments["discountAmount"] = new(0);
        question.Arguments["product_price"] = question.Arguments["count"] = new(1);
        return question;
    }

    /// <summary>
    /// Takes a function instead of a value, so that the evaluation happens inside the try block. A
    /// name is unanswered if the result has no value or if the evaluation throws.
    /// </summary>
    static bool IsAnswered(Func<Variant> ask)
    {
        try
        {
            return ask().HasValue;
        }
        catch (Exception)
        {
            // Unknown instances, formulas and attributes make the engine throw, which is the usual
            // way in which a missing name shows up here.
            return false;
        }
    }

    /// <summary>
    /// Expects the owner and the event, such as ["store", "OnExchange"]. It looks at the instance
    /// first and then at its chain of models, and it is enough that a handler exists, even an empty
    /// one.
    /// </summary>
    static bool HasEvent(Script script, string[] name)
    {
        var instance = script.Instances.Find(instance => instance.Name == name[0]);
        // The comparison with true is needed because the expression is null if there is no such
        // instance.
        if (instance?.Events.Exists(handler => handler.Name == name[1]) == true)
            return true;
        // An instance continues with its parent model. If no instance has the name, as is possible
        // for "building", the name itself is tried as that of a model.
        var model = script.Models.Find(model => model.Name == (instance?.Parent ?? name[0]));
        // A chain without a circle has at most as many steps as there are models. The limit ends
        // the search if models are each other's parents, such as hen and egg: with two models it
        // stops after two steps.
        for (var steps = 0; model != null && steps < script.Models.Count; steps++)
        {
            if (model.Events.Exists(handler => handler.Name == name[1]))
                return true;
            // Find returns null if no model has the parent's name, which ends the loop at the top
            // of the chain.
            model = script.Models.Find(parent => parent.Name == model.Parent);
        }
        return false;
    }

    /// <summary>
    /// Adds the eight combinations of way, end and axis to the two fixed names, for example
    /// "harborShipCommingPathOriginX". The space after stepsCount keeps the first of them a
    /// separate word.
    /// </summary>
    static string ShipAttributes(string ship) => "animationTime stepsCount " + string.Join(' ',
        from way in new[] { "Comming", "Going" }
        from end in new[] { "Origin", "Destination" }
        from axis in new[] { "X", "Z" }
        select $"{ship}{way}Path{end}{axis}");

    /// <summary>
    /// A null array of separators means any whitespace, and the cast selects that overload. Without
    /// RemoveEmptyEntries, line breaks and double spaces would produce empty names.
    /// </summary>
    static string[] Words(string text) => text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    /// <summary>A game object at level 1, which has no other variable than its level and its status.</summary>
    sealed class Anything : IContext
    {
        /// <summary>
        /// The default Variant has no value, so this object does not answer for an attribute that
        /// the rules lack.
        /// </summary>
        public Variant getVariable(string name) => name switch { "level" => new(1), "status" => new(0), _ => default };

        /// <summary>
        /// Assignments are dropped, so evaluating an attribute leaves no trace in this object.
        /// </summary>
        public void setVariable(string name, Variant value)
        {
        }
    }
}
