using static Pellorin.Ui.Localization.Locales;

namespace Pellorin.Ui;

/// <summary>
/// Numbers as the player's language writes them. Whatever shows one to people asks here; countdowns come from
/// <see cref="Toolbox.ConvertToTimeFormat"/>.
/// </summary>
partial class Kit
{
    const int HoursOfDay = 24;

    /// <summary>"12,500".</summary>
    public static string Number(long number) =>
        Localization.instance?.GetIntegralNumber(number, extended: false).Replace(",", GroupSeparator) ?? number.ToString("n0");

    /// <summary>"3 / 8".</summary>
    public static string Ratio(int have, int need) => $"{Number(have)} / {Number(need)}";

    /// <summary>How many of something there are: "×3".</summary>
    public static string Times(int count) => "×" + Number(count);

    /// <summary>Likewise, of an item that may be counted in hours: "8h".</summary>
    public static string Times(Resource.Type item, int count) => item != Resource.Type.caravansaryBoostHours ? Times(count)
        : count < HoursOfDay ? Localization.instance!.GetString("time_format_hour", Number(count)) : Toolbox.ConvertToTimeFormat(count * 3600L);

    /// <summary>"34%".</summary>
    public static string Percent(int percent) => Localization.instance?.GetString("store_bonus_percentage", Number(percent)) ?? $"{percent}%";

    /// <summary>How long ago something was: "9 min ago".</summary>
    public static string Age(long seconds) =>
        Localization.instance!.GetString("message_time", Toolbox.ConvertToApproximateTimeFormat(Math.Max(0, seconds)));

    static string GroupSeparator => Localization.instance?.locale switch
    {
        fa_IR or ar_SA => "٬",
        da_DA or de_DE or es_ES or it_IT => ".",
        fr_FR or ru_RU => "\u00a0", // a space at which no line ends
        _ => ",",
    };
}
