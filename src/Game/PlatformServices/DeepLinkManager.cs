using System.Text.RegularExpressions;

namespace Pellorin.PlatformServices;

/// <summary>
/// Links that open the game, or come while it runs. Whoever understands one registers a pattern for it. The handlers outlive
/// reloads.
/// </summary>
public static class DeepLinkManager
{
    static readonly List<(string Pattern, Action<string> Handler)> handlers = [];
    static bool alreadyInitialized;

    static DeepLinkManager() => App.Starting += () =>
    {
        handlers.Clear();
        (alreadyInitialized, currentLink) = (false, "");
    };

    /// <summary>The last link, while nobody has followed it; else "".</summary>
    public static string currentLink { get; private set; } = "";

    /// <summary>From here on links are handed on as they come.</summary>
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

    /// <param name="patternMatch">A regular expression that is looked for anywhere in a link.</param>
    /// <param name="deepLinkHandler">Gets the whole link.</param>
    /// <param name="callRightNowIfMatch">Also for the link that is there already.</param>
    public static void RegisterDeepLinkHandler(string patternMatch, Action<string> deepLinkHandler, bool callRightNowIfMatch)
    {
        handlers.Add((patternMatch, deepLinkHandler));
        if (callRightNowIfMatch && currentLink != "" && Regex.IsMatch(currentLink, patternMatch))
            Follow([deepLinkHandler]);
    }

    public static void UnregisterDeepLinkHandler(string patternMatch) => handlers.RemoveAll(handler => handler.Pattern == patternMatch);

    /// <summary>To be called by the main program, on the game thread.</summary>
    public static void Application_deepLinkActivated(string value)
    {
        currentLink = value;
        if (!alreadyInitialized)
            return;
        Qeltlogger.Log("DeepLinkManager.DeepLinkActivated: " + value.Split('?')[0]); // what follows may be a receipt
        Follow([.. handlers.Where(handler => Regex.IsMatch(value, handler.Pattern)).Select(handler => handler.Handler)]);
    }

    /// <summary>Hands the link to all of them. Later sessions register anew, and must not find it again.</summary>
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
