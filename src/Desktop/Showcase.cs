using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Ui;
using static Pellorin.Ui.PopupManager.PopupType;

namespace Pellorin.Desktop;

/// <summary>
/// What the command line asks to see: the running game, its loading page, or one popup with sample data. It knows when that
/// is on the screen.
/// </summary>
sealed class Showcase(Options options)
{
    /// <summary>Popups open with a movement, and pictures are drawn when they are first seen.</summary>
    const double SecondsToSettle = 0.6;

    /// <summary>What each popup is opened with.</summary>
    static readonly Dictionary<PopupManager.PopupType, object> popups = new()
    {
        [simpleConfirm] = new Dictionary<string, object> { ["title"] = "popup_notify_invitation_title", ["message"] = "popup_notify_invitation_message" },
        [simpleConfirm2] = new Dictionary<string, object> { ["title"] = "", ["message"] = "exit_desc" },
        [confirmList] = Answers("mapvisit_player_not_available_title", "mapvisit_player_not_available_message", "mapvisit_player_not_available_button"),
        [confirmList2] = Answers("popup_update_title", "popup_update_notice_message", "popup_update_button_0", "popup_update_notice_button_1"),
        [noInternetConnection] = Answers("no_internet_connection_title", "no_internet_connection_message", "retry_button"),
        [info] = "coop",
        [waiting] = new Dictionary<string, object> { ["message"] = "receiving_information" },
    };

    double? settledAt;

    /// <summary>What is waited for, in words.</summary>
    public string Awaited => options.Show is { } name ? $"the popup \"{name}\"" : options.AtLoading ? "the loading page" : "the running game";

    /// <summary>Late enough for the bar to show something, and never too late: the page outlives the last of these states.</summary>
    static bool IsLoading => AppController.instance is { loadingState: >= AppController.LoadingStates.startInitPlayer };

    static bool IsPlaying => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled };

    /// <summary>All that --show takes.</summary>
    public static string[] Names => [.. popups.Keys.Select(type => type.ToString()), "gallery"];

    /// <summary>To be called in every frame. True once all that was asked for is on the screen.</summary>
    public bool Follow()
    {
        if (settledAt == null && IsReached())
        {
            settledAt = App.Time + (options.AtLoading ? 0 : SecondsToSettle);
            if (Enum.TryParse<PopupManager.PopupType>(options.Show, out var type))
                PopupManager.instance!.Add(type, popups[type]);
        }
        return App.Time >= settledAt;
    }

    bool IsReached() => options.Show == "gallery" || (options.AtLoading ? IsLoading : IsPlaying);

    static Dictionary<string, object> Answers(string title, string message, params List<string> buttons) =>
        new() { ["title"] = title, ["message"] = message, ["buttons"] = buttons };
}
