namespace Pellorin.Social;

/// <summary>What players ask the server to do with other players, and the line that tells them so.</summary>
public static class SocialRequest
{
    /// <summary>Without a word the answer does not matter.</summary>
    /// <param name="form">Names and texts as they are: they are escaped here.</param>
    public static void Post(string path, Request.CallbackHandler? callback, params ReadOnlySpan<(string Name, string Value)> form)
    {
        var fields = new Dictionary<string, string>();
        foreach (var (name, value) in form)
            fields[name] = value;
        Post(path, callback, fields);
    }

    /// <inheritdoc cref="Post(string, Request.CallbackHandler?, ReadOnlySpan{ValueTuple{string, string}})"/>
    public static void Post(string path, Request.CallbackHandler? callback, Dictionary<string, string> form) =>
        SendRequestWrapper.Send(AppController.instance!.baseURL + path, Toolbox.ConvertDicToKeyValueStringWithEscape(form), callback,
            Request.RequestType.POST, Request.ContentType.PARAMETERS, reloadOnServerFailure: true);

    public static void Report(string kind, string name)
    {
        Tell("your_report_sent_to_the_server");
        Post(AppConfig.DEF_USER_REPORT, null, (AppConfig.DEF_NAME, name), (AppConfig.DEF_USER_REPORT_TYPE, kind));
    }

    /// <summary>A line at the top of the screen.</summary>
    public static void Tell(string key, params object?[] args) =>
        LogManager.Alert(key, param: args);

    public static void Refuse(string key, params object?[] args) => LogManager.Refuse(key, LogManager.AlertPosition.top, args);

    /// <summary>Asks a tribe to take the player in, unless that cannot be.</summary>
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
