/*
 * Gives typed access to a store of settings that is addressed by string keys. Each property is
 * bound to one key constant and keeps no value of its own: the getter looks the key up through
 * GetSettingsInt or GetSettingsLong, and the setter passes the new value to Set under the same
 * key. Player.Init hands the settings received at log-in to LoadProfileKeyValueDataHandler, so
 * code that needs the stored values must run after that. To make a change last beyond the local
 * copy, assign the property first and then send its key.
 */
namespace Pellorin.Players;

// The settings that the game itself uses. A number that was never set reads as 0. Setting a property changes the local copy only; updateKey
// sends a setting to the server.
public partial class ProfileKeyValueManager
{
    /// <summary>
    /// The strings identify the stored values, so they must stay exactly as they are. With a
    /// changed string, the getter would look under a key that was never set and return 0, although
    /// the player's old number is still stored under the former key.
    /// </summary>
    public const string METRIC_PLANT_PRODUCTS = "productionCount.plant";
    public const string METRIC_FRUIT_PRODUCTS = "productionCount.fruit";
    public const string METRIC_MEAT_PRODUCTS = "productionCount.meat";
    public const string METRIC_DNA_PRODUCTS = "productionCount.dna";
    public const string SETTINGS_BACKGROUND_STATUS = "background.state";
    public const string SETTINGS_TOTAL_TIME_DARK_ON = "background.totalTimeDarkOn";
    public const string SETTINGS_TOTAL_TIME_DARK_OFF = "background.totalTimeDarkOff";
    public const string METRIC_TOTAL_GOLD = "metric.totalGold";
    public const string SETTINGS_SOUND_TOTAL_TIME_MUSIC_ON = "sound.totalTimeMusicOn";
    public const string SETTINGS_SOUND_TOTAL_TIME_MUSIC_OFF = "sound.totalTimeMusicOff";
    public const string SETTINGS_SOUND_TOTAL_TIME_SFX_ON = "sound.totalTimeSFXOn";
    public const string SETTINGS_SOUND_TOTAL_TIME_SFX_OFF = "sound.totalTimeSFXOff";
    public const string SETTINGS_SOUND_MUSIC_STATUS = "sound.MusicStatus";
    public const string SETTINGS_SOUND_SFX_STATUS = "sound.SFXStatus";
    public const string METRIC_DELIVERED_ORDERS = "totalDelivered.orders";
    public const string METRIC_DELIVERED_HARBORS = "totalDelivered.harbors";
    public const string METRIC_DELIVERED_CARAVANS = "totalDelivered.caravans";
    /// <summary>
    /// This key and the next have no property here, so code that uses them has to pass the constant
    /// itself.
    /// </summary>
    public const string SETTINGS_PUSH_TOKEN = "push.token";
    public const string SETTINGS_PUSH_RECEIVED_COUNT = "push.received";
    /// <summary>
    /// The prefix of the constant's name differs from that of its string here and in the next two
    /// lines. The string is what counts when a stored setting is looked up.
    /// </summary>
    public const string SETTINGS_PUSH_RATE_US = "flag.rate";
    public const string SETTINGS_PUSH_FACTORY_PRODUCTION_TRAINING = "flag.passedFactoryProductionTraining";
    public const string SETTINGS_PUSH_FACTORY_COLLECT_TRAINING = "flag.passedFactoryCollectTraining";
    public const string SETTINGS_SOCIAL_TOTAL_GIFTS_SENT = "social.totalGiftsSent";
    public const string SETTINGS_COOP_EVENT_TRAINING = "flag.coopEventTraining";
    public const string SETTINGS_STORAGE_FULL_TRAINING = "flag.storageFullTraining";
    public const string SETTINGS_ROVUV_BOOST_EXPIRE_DATE = "rovuv.boost_expire_date";

    /// <summary>
    /// An increment is a read followed by a write. If the key was never set, adding 1 reads 0 and
    /// stores 1.
    /// </summary>
    public int plantProductionCount { get => GetSettingsInt(METRIC_PLANT_PRODUCTS); set => Set(METRIC_PLANT_PRODUCTS, value); }
    public int fruitProductionCount { get => GetSettingsInt(METRIC_FRUIT_PRODUCTS); set => Set(METRIC_FRUIT_PRODUCTS, value); }
    public int meatProductionCount { get => GetSettingsInt(METRIC_MEAT_PRODUCTS); set => Set(METRIC_MEAT_PRODUCTS, value); }
    public int dnaProductionCount { get => GetSettingsInt(METRIC_DNA_PRODUCTS); set => Set(METRIC_DNA_PRODUCTS, value); }
    /// <summary>
    /// A stored 0 and a state that was never set look the same to the caller.
    /// </summary>
    public int Background_State { get => GetSettingsInt(SETTINGS_BACKGROUND_STATUS); set => Set(SETTINGS_BACKGROUND_STATUS, value); }
    /// <summary>
    /// The setter replaces the total and does not add to it. With 120 stored, adding 30 reads 120
    /// and stores 150, while assigning 30 would lose the earlier time. The same holds for the other
    /// totals below.
    /// </summary>
    public int TotalPlayingTime_Dark_On
    {
        get => GetSettingsInt(SETTINGS_TOTAL_TIME_DARK_ON);
        set => Set(SETTINGS_TOTAL_TIME_DARK_ON, value);
    }
    public int TotalPlayingTime_Dark_Off
    {
        get => GetSettingsInt(SETTINGS_TOTAL_TIME_DARK_OFF);
        set => Set(SETTINGS_TOTAL_TIME_DARK_OFF, value);
    }
    public int totalGoldIncome { get => GetSettingsInt(METRIC_TOTAL_GOLD); set => Set(METRIC_TOTAL_GOLD, value); }
    public int TotalPlayingTime_Music_On
    {
        get => GetSettingsInt(SETTINGS_SOUND_TOTAL_TIME_MUSIC_ON);
        set => Set(SETTINGS_SOUND_TOTAL_TIME_MUSIC_ON, value);
    }
    public int TotalPlayingTime_Music_Off
    {
        get => GetSettingsInt(SETTINGS_SOUND_TOTAL_TIME_MUSIC_OFF);
        set => Set(SETTINGS_SOUND_TOTAL_TIME_MUSIC_OFF, value);
    }
    public int TotalPlayingTime_SFX_On
    {
        get => GetSettingsInt(SETTINGS_SOUND_TOTAL_TIME_SFX_ON);
        set => Set(SETTINGS_SOUND_TOTAL_TIME_SFX_ON, value);
    }
    public int TotalPlayingTime_SFX_Off
    {
        get => GetSettingsInt(SETTINGS_SOUND_TOTAL_TIME_SFX_OFF);
        set => Set(SETTINGS_SOUND_TOTAL_TIME_SFX_OFF, value);
    }
    public int SoundMusicStatus { get => GetSettingsInt(SETTINGS_SOUND_MUSIC_STATUS); set => Set(SETTINGS_SOUND_MUSIC_STATUS, value); }
    public int SoundSFXStatus { get => GetSettingsInt(SETTINGS_SOUND_SFX_STATUS); set => Set(SETTINGS_SOUND_SFX_STATUS, value); }
    public int totalDeliveredOrders { get => GetSettingsInt(METRIC_DELIVERED_ORDERS); set => Set(METRIC_DELIVERED_ORDERS, value); }
    public int totalDeliveredHarbors { get => GetSettingsInt(METRIC_DELIVERED_HARBORS); set => Set(METRIC_DELIVERED_HARBORS, value); }
    public int totalDeliveredCaravans { get => GetSettingsInt(METRIC_DELIVERED_CARAVANS); set => Set(METRIC_DELIVERED_CARAVANS, value); }
    public int rateUsDone { get => GetSettingsInt(SETTINGS_PUSH_RATE_US); set => Set(SETTINGS_PUSH_RATE_US, value); }
    /// <summary>
    /// Kept as a number, not a bool, so a training that was never recorded reads as 0.
    /// </summary>
    public int factoryProductionTrainingDone
    {
        get => GetSettingsInt(SETTINGS_PUSH_FACTORY_PRODUCTION_TRAINING);
        set => Set(SETTINGS_PUSH_FACTORY_PRODUCTION_TRAINING, value);
    }
    public int factoryCollectTrainingDone
    {
        get => GetSettingsInt(SETTINGS_PUSH_FACTORY_COLLECT_TRAINING);
        set => Set(SETTINGS_PUSH_FACTORY_COLLECT_TRAINING, value);
    }

    /// <summary>The number of gifts that the player has sent to friends today.</summary>
    /// <remarks>Restarts when the player collects the daily present or sends the first gift of the day.</remarks>
    public int totalGiftsSent
    {
        // Neither accessor looks at the date. The count restarts only when a caller assigns it,
        // and until then the number from an earlier day is returned.
        get => GetSettingsInt(SETTINGS_SOCIAL_TOTAL_GIFTS_SENT);
        set => Set(SETTINGS_SOCIAL_TOTAL_GIFTS_SENT, value);
    }
    public int coopEventTrainingDone
    {
        get => GetSettingsInt(SETTINGS_COOP_EVENT_TRAINING);
        set => Set(SETTINGS_COOP_EVENT_TRAINING, value);
    }
    public int storageFullTrainingDone
    {
        get => GetSettingsInt(SETTINGS_STORAGE_FULL_TRAINING);
        set => Set(SETTINGS_STORAGE_FULL_TRAINING, value);
    }
    public long rovuvBoostExpireDate
    {
        // Needs the long getter, unlike the other properties: an int ends at 2,147,483,647, and a
        // larger value would not fit.
        get => GetSettingsLong(SETTINGS_ROVUV_BOOST_EXPIRE_DATE);
        set => Set(SETTINGS_ROVUV_BOOST_EXPIRE_DATE, value);
    }
}
