using static Pellorin.Ui.Localization.Locales;

namespace Pellorin.Ui;

// This part of the class formats numbers for the player's language. Use it for all visible numbers except countdowns
// (Toolbox.ConvertToTimeFormat).
partial class Kit
{
    const int HoursOfDay = 24;

    /// <summary>Formats a whole number in the player's language, such as "12500".</summary>
    public static string Number(long number) => Localization.instance?.GetNumbers(number.ToString(), extended: false) ?? number.ToString();

    /// <summary>Formats a number on a bar, points in a ranking or a price in real money with separators, such as "12,500".</summary>
    public static string Grouped(long number) =>
        Localization.instance?.GetIntegralNumber(number, extended: false).Replace(",", GroupSeparator) ?? number.ToString("n0");

    /// <summary>Formats an available and a required amount, such as "3 / 8".</summary>
    public static string Ratio(int have, int need) => $"{Number(have)} / {Number(need)}";

    /// <summary>Formats an amount of items, such as "×3".</summary>
    public static string Times(int count) => "×" + Number(count);

    /// <summary>Formats an amount of items of the given type, such as "×3", or "8h" for items that are counted in hours.</summary>
    public static string Times(Resource.Type item, int count) => item != Resource.Type.caravansaryBoostHours ? Times(count)
        : count < HoursOfDay
            ? Localization.instance!.GetString("time_format_hour", Number(count)) : Toolbox.ConvertToTimeFormat(count * 3600L);

    /// <summary>Formats a percentage in the player's language, such as "34%".</summary>
    public static string Percent(int percent) =>
        Localization.instance?.GetString("store_bonus_percentage", Number(percent)) ?? $"{percent}%";

    /// <summary>Formats the time in seconds that has passed since an event, such as "9 min ago".</summary>
    public static string Age(long seconds) =>
        Localization.instance!.GetString("message_time", Toolbox.ConvertToApproximateTimeFormat(Math.Max(0, seconds)));

    static string GroupSeparator => Localization.instance?.locale switch
    {
        fa_IR or ar_SA => "٬",
        da_DA or de_DE or es_ES or it_IT => ".",
        fr_FR or ru_RU => "\u00a0", // A no-break space.
        _ => ",",
    };
}
