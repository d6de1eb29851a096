using System.Text.RegularExpressions;

namespace Pellorin.PlatformServices;

/// <summary>Receives links that open the game (deep links), and passes each link to the handlers that are registered for it.</summary>
/// <remarks>A link can also arrive while the game is running. The handlers are kept when the game reloads.</remarks>
public static class DeepLinkManager
{
    static readonly List<(string Pattern, Action<string> Handler)> handlers = [];
    static bool alreadyInitialized;

    static DeepLinkManager() => App.Starting += () =>
    {
        handlers.Clear();
        (alreadyInitialized, currentLink) = (false, "");
    };

    /// <summary>The link that has opened the game and was not processed by a handler yet, or an empty string.</summary>
    public static string currentLink { get; private set; } = "";

    /// <summary>Starts to pass links to the registered handlers, beginning with a link that has already arrived.</summary>
    public static void Init()
    {
        if (alreadyInitialized)
        {
            Qeltlogger.Log("DeepLinkManager.Init(): Already initialized.");
            return;
        }
        alreadyInitialized = true;
        if (!string.IsNullOrWhiteSpace(currentLink))
            Application_deepLinkActivated(currentLink);
    }

    /// <summary>Registers a handler for links that open the game and match the given regular expression.</summary>
    /// <param name="patternMatch">May match any part of the link.</param>
    /// <param name="deepLinkHandler">Receives the whole link.</param>
    /// <param name="callRightNowIfMatch">Whether to call the handler at once if a matching link has already arrived.</param>
    public static void RegisterDeepLinkHandler(string patternMatch, Action<string> deepLinkHandler, bool callRightNowIfMatch)
    {
        handlers.Add((patternMatch, deepLinkHandler));
        if (callRightNowIfMatch && currentLink != "" && Regex.IsMatch(currentLink, patternMatch))
            Follow([deepLinkHandler]);
    }

    public static void UnregisterDeepLinkHandler(string patternMatch) => handlers.RemoveAll(handler => handler.Pattern == patternMatch);

    /// <summary>Passes a link that has just opened the game to the handlers that are registered for it.</summary>
    /// <remarks>
    /// The main program must call this method on the game thread. Before <see cref="Init"/> is called, the link is only stored.
    /// </remarks>
    public static void Application_deepLinkActivated(string value)
    {
        currentLink = value;
        if (!alreadyInitialized)
            return;
        // The part after the question mark may contain the receipt of a purchase, which must not appear in the log.
        Qeltlogger.Log("DeepLinkManager.DeepLinkActivated: " + value.Split('?')[0]);
        Follow([.. handlers.Where(handler => Regex.IsMatch(value, handler.Pattern)).Select(handler => handler.Handler)]);
    }

    /// <summary>Passes the link that has opened the game to the given handlers, or keeps it for later if there are none.</summary>
    /// <remarks>Handlers that are registered later must not receive the same link a second time.</remarks>
    static void Follow(Action<string>[] matching)
    {
        if (matching.Length == 0)
            return;
        var link = currentLink;
        currentLink = "";
        foreach (var handler in matching)
            try
            {
                handler(link);
            }
            catch (Exception error)
            {
                Qeltlogger.LogErrorFormat("DeepLinkManager: a link was not followed: {0}", error);
            }
    }
}
