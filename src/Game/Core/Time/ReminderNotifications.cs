namespace Pellorin.Core;

/// <summary>Schedules the notifications that remind a player who has left the game, for example of a finished building.</summary>
/// <remarks>
/// There are three time slots (near, medium and far). Each allows only one reminder about a building, so that a large city does not send
/// too many.
/// </remarks>
sealed class ReminderNotifications
{
    const string CommonPrefix = "notification_reminder_";
    const int Day = 24 * 3600;
    const int UsualExpiry = 60 * Day;
    const int ShortestRewardDelay = 3 * 3600;

    /// <summary>A time range after the player has left the game, in which at most one reminder about a building is shown.</summary>
    /// <param name="formula">The name of the formula in the game rules that returns the limit of the range, in minutes.</param>
    /// <param name="reminderFormula">
    /// The name of the formula that returns whether a general reminder is shown if there is none about a building.
    /// </param>
    sealed class Slot(string formula, string reminderFormula)
    {
        public string Formula => formula;
        public string ReminderFormula => reminderFormula;
        public double Minutes { get; set; } = -1;
        public bool HasReminders { get; set; }
        public bool IsEmpty { get; set; } = true;
    }

    readonly Slot near = new("near_slot_notification_time", "short_term_reminder_notifications_enabled");
    readonly Slot medium = new("medium_slot_notification_time", "medium_term_reminder_notifications_enabled");
    readonly Slot far = new("far_slot_notification_time", "long_term_reminder_notifications_enabled");
    string shortTermPrefix = "";

    Slot[] Slots => [near, medium, far];

    static Localization Texts => Localization.instance!;

    public void FreeSlots()
    {
        foreach (var slot in Slots)
            slot.IsEmpty = true;
    }

    public void ReadPrefix()
    {
        try
        {
            shortTermPrefix = ScriptEngine.instance!.GetConstant("SHORT_TERM_LOCAL_NOTIFICATION_PREFIX");
        }
        catch (Exception error)
        {
            Qeltlogger.LogError("An exception occured while reading data from script: " + error.Message);
        }
    }

    public void ReadSettings()
    {
        try
        {
            foreach (var slot in Slots)
                slot.Minutes = ScriptEngine.instance!.EvaluateFormula(slot.Formula).AsInt;
            foreach (var slot in Slots)
                slot.HasReminders = ScriptEngine.instance!.EvaluateFormula(slot.ReminderFormula).AsBool;
        }
        catch (Exception error)
        {
            Qeltlogger.LogError("An error occured while reading notification time from script: " + error.Message);
        }
    }

    /// <summary>
    /// Schedules all reminders that appear after the player has left the game, and cancels those that were scheduled before.
    /// </summary>
    public void Schedule()
    {
        LocalNotificationManager.CancelAllLocalNotifications();
        ScheduleBuildings();
        if (shortTermPrefix is not ("" or CommonPrefix) && Texts.GetIndexedKeysEndIndex(shortTermPrefix, 0, out var last))
            ScheduleSlotReminders(shortTermPrefix, last);
        if (Texts.GetIndexedKeysEndIndex(CommonPrefix, 0, out last))
        {
            if (shortTermPrefix == CommonPrefix)
                ScheduleSlotReminders(CommonPrefix, last);
            foreach (var days in (int[])[3, 7, 10, 20, 30])
                Add(RandomText(CommonPrefix, last), days * Day);
        }
        ScheduleDailyReward();
    }

    void ScheduleBuildings()
    {
        var longestProduction = 0;
        foreach (var building in Player.instance?.buildings.Values ?? Enumerable.Empty<Building>())
        {
            try
            {
                if (building.state == Building.State.underConstruction && ReserveSlot(building.constructionRemainingTime))
                    Add(GetTextKey(building), building.constructionRemainingTime, args: Texts.GetString(building.typeString));
                if (building.GetType() == typeof(Factory2) && building is Factory2 { workingState: FactoryProduct.State.busy } factory)
                    longestProduction = Math.Max(longestProduction, factory.producer?.remainingTime ?? 0);
            }
            catch (Exception error)
            {
                Qeltlogger.LogException(error);
            }
        }
        if (longestProduction > 60)
            Add("notification_products", longestProduction);
    }

    static string GetTextKey(Building building) => building.assetRules?.notifType switch
    {
        { } kind and ("repair" or "residency" or "land" or "animal" or "character") => "notification_" + kind,
        _ => "notification_factory",
    };

    /// <summary>
    /// Tries to reserve a time slot for a reminder about a building, and returns whether this was possible. The delay is in seconds.
    /// </summary>
    bool ReserveSlot(int delay)
    {
        var minutes = delay / 60.0;
        var slot = minutes <= near.Minutes ? near
            : minutes < medium.Minutes ? medium
            : minutes > medium.Minutes && medium.Minutes > 0 ? far : null;
        if (delay <= 0 || slot is not { IsEmpty: true })
            return false;
        slot.IsEmpty = false;
        return true;
    }

    /// <summary>
    /// Schedules a general reminder of the game in each time slot that allows one and has no reminder about a building. The text is chosen
    /// at random from those with the keys <paramref name="prefix"/> + 0 to <paramref name="prefix"/> + <paramref name="last"/>.
    /// </summary>
    void ScheduleSlotReminders(string prefix, int last)
    {
        foreach (var slot in Slots)
            if (slot is { HasReminders: true, IsEmpty: true, Minutes: > 0 })
                Add(RandomText(prefix, last), (int)(slot.Minutes * 60));
    }

    void ScheduleDailyReward()
    {
        var player = Player.instance!;
        if (player.level < StartUpEventManager.FirstRewardLevel)
            return;
        var due = Math.Max(SecondsUntil(24), ShortestRewardDelay);
        var chainBreaks = SecondsUntil(45);
        Add("notification_daily_reward", due, chainBreaks > due ? chainBreaks - due : UsualExpiry, MayPlaySoundAfter(due));
        if (chainBreaks > 0 && player.dailyRewardIteration < player.maxDailyRewardIteration)
            Add("notification_breakchain_daily_reward", chainBreaks, ShortestRewardDelay, MayPlaySoundAfter(chainBreaks));

        int SecondsUntil(int hours)
        {
            var now = TimeManagerCore.UtcNowTimestamp;
            Qeltlogger.Log($"RemainingTimeDRSeconds: {hours * 3600} s - ({now} s - {player.dailyRewardLastCollected} s)");
            return hours * 3600 - (now - player.dailyRewardLastCollected);
        }
    }

    /// <summary>Whether a notification that appears after the given number of seconds may play a sound.</summary>
    /// <remarks>It stays silent before 7 a.m., so that it does not wake the player.</remarks>
    static bool MayPlaySoundAfter(int delay) => App.Clock.GetLocalNow().AddSeconds(delay).Hour >= 7;

    static string RandomText(string prefix, int last) => prefix + Random.Shared.Next(last + 1);

    static void Add(string key, int delay, int expiry = UsualExpiry, bool soundOn = true, params object[] args) =>
        LocalNotificationManager.ScheduleLocalNotification(Texts.GetString(key, args), delay, "", expiry, soundOn);
}
