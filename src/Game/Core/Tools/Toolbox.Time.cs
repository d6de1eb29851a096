namespace Pellorin.Core;

/// <summary>Times as texts for players.</summary>
partial class Toolbox
{
    /// <summary>A countdown: "mm:ss", "hh:mm:ss", and from a day on, days and hours.</summary>
    public static string ConvertToTimeFormat(long seconds)
    {
        var time = TimeSpan.FromSeconds(Math.Max(0, seconds));
        return time switch
        {
            { Days: > 0, Hours: 0 } => Text("countdown_format_days", time.Days),
            { Days: > 0 } => Text("countdown_format_days_hours", time.Days, time.Hours),
            { Hours: > 0 } => $"{time:hh\\:mm\\:ss}",
            _ => $"{time:mm\\:ss}",
        };
    }

    /// <summary>The largest unit alone.</summary>
    public static string ConvertToApproximateTimeFormat(long seconds) => TimeSpan.FromSeconds(seconds) switch
    {
        { Days: > 0 and var days } => Text("countdown_format_days", days),
        { Hours: > 0 and var hours } => Text("time_format_hour", hours),
        { Minutes: > 0 and var minutes } => Text("time_format_minute", minutes),
        _ => Text("time_format_less_than_a_minute"),
    };

    static string Text(string key, params object?[] args) => Localization.instance?.GetString(key, args) ?? key;
}
