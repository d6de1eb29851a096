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

    /// <summary>The last link that has opened the game, or an empty string.</summary>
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
        Qeltlogger.Log("DeepLinkManager.Init(): Initializing DeepLinkManager...");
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
        if (callRightNowIfMatch && currentLink != "")
            Follow(currentLink, [(patternMatch, deepLinkHandler)]);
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
        Follow(value, [.. handlers]); // A handler may register or unregister handlers, so use a copy of the list.
    }

    /// <summary>Passes a link to those of the given handlers whose pattern it matches, until one of them fails.</summary>
    static void Follow(string link, List<(string Pattern, Action<string> Handler)> candidates)
    {
        try
        {
            foreach (var (pattern, handler) in candidates)
                if (Regex.IsMatch(link, pattern))
                    handler(link);
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarningFormat("DeepLinkManager.DeepLinkActivated failed: {0}", error);
        }
    }
}
