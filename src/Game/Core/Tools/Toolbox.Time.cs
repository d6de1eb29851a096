namespace Pellorin.Core;

/// <summary>Helper methods that the whole game shares. This part of the class formats durations for the player.</summary>
partial class Toolbox
{
    /// <summary>Formats the remaining time of a countdown as "mm:ss" or "hh:mm:ss", or in days and hours if it is at least a day.</summary>
    /// <remarks>Days and hours are written in the player's language.</remarks>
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

    /// <summary>Formats a duration in the player's language with its largest unit only, such as "3 days".</summary>
    public static string ConvertToApproximateTimeFormat(long seconds) => TimeSpan.FromSeconds(seconds) switch
    {
        { Days: > 0 and var days } => Text("countdown_format_days", days),
        { Hours: > 0 and var hours } => Text("time_format_hour", hours),
        { Minutes: > 0 and var minutes } => Text("time_format_minute", minutes),
        _ => Text("time_format_less_than_a_minute"),
    };

    static string Text(string key, params object?[] args) => Localization.instance?.GetString(key, args) ?? key;
}
