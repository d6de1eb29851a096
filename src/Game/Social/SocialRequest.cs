namespace Pellorin.Social;

/// <summary>Sends requests to the server that concern other players or tribes, and shows alerts about them.</summary>
public static class SocialRequest
{
    /// <summary>Sends a POST request with the given fields to the given path on the server.</summary>
    /// <param name="callback">Null if the response does not matter.</param>
    /// <param name="form">This method escapes the values.</param>
    public static void Post(string path, Request.CallbackHandler? callback, params ReadOnlySpan<(string Name, string Value)> form)
    {
        var fields = new Dictionary<string, string>();
        foreach (var (name, value) in form)
            fields[name] = value;
        Post(path, callback, fields);
    }

    /// <summary>Sends a POST request with the given fields to the given path on the server.</summary>
    /// <param name="callback">Null if the response does not matter.</param>
    /// <param name="form">This method escapes the values.</param>
    public static void Post(string path, Request.CallbackHandler? callback, Dictionary<string, string> form) =>
        SendRequestWrapper.Send(AppController.instance!.baseURL + path, Toolbox.ConvertDicToKeyValueStringWithEscape(form), callback,
            Request.RequestType.POST, Request.ContentType.PARAMETERS, reloadOnServerFailure: true);

    public static void Report(string kind, string name)
    {
        Tell("your_report_sent_to_the_server");
        Post(AppConfig.DEF_USER_REPORT, null, (AppConfig.DEF_NAME, name), (AppConfig.DEF_USER_REPORT_TYPE, kind));
    }

    /// <summary>Shows an alert with the localized text for the given key. The arguments replace the placeholders in the text.</summary>
    public static void Tell(string key, params object?[] args) =>
        LogManager.Alert(key, param: args);

    public static void Refuse(string key, params object?[] args) => LogManager.Refuse(key, LogManager.AlertPosition.top, args);

    /// <summary>
    /// Asks the given tribe to accept the player as a member, or shows an alert if the player already has a tribe or the tribe is full.
    /// </summary>
    public static void AskToJoin(TribeData tribe)
    {
        var name = tribe.Name.AsName();
        if (Player.instance!.hasTribe)
            Refuse("should_leave_tribe_first_message", name);
        else if (tribe.MemberCount >= Tribe.MaxMemberCount(tribe.Level))
            Refuse("tribe_limit_reached");
        else
        {
            Post(AppConfig.DEF_TRIBE_JOIN_REQUEST, null, (AppConfig.DEF_TRIBE_ID, tribe.Id.ToString()));
            Tell("requestTribeMembership_is_sent_message", name);
        }
    }

    public static void ShowProfile(string playerName) => PopupManager.instance!.Add(PopupManager.PopupType.playerProfile,
        new Dictionary<string, object> { ["overlayEnabled"] = true, [AppConfig.DEF_Profile_Player_Name] = playerName });
}
