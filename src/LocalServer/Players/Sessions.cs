namespace Pellorin.LocalServer;

/// <summary>Handles log-ins and sign-ups, and receives the events that the players' games send.</summary>
static class Sessions
{
    public static void AddTo(GameServer server)
    {
        server.Paths["player/load"] = request => LogIn(server, request);
        server.Paths["player/signup"] = request => SignUp(server, request["udid"]);
        server.Paths["event/timesync"] = _ =>
        {
            // The client also asks for the time after the computer has slept or its clock has changed. The server's timer does not notice
            // either, so it has to be set again.
            server.SetTimer();
            return new NetworkResultData { ServerTime = server.Now };
        };
        server.Paths["event/fire"] = request => server.ApplyEvents(request.Account, request.Read<NetworkEventBatch>());
    }

    /// <summary>Logs a player in, usually with the key that the device has saved, and returns the player's data.</summary>
    /// <remarks>
    /// If the key is unknown, the client signs up instead. After another refusal, the client's current session stays valid.
    /// </remarks>
    static Reply LogIn(GameServer server, GameRequest request)
    {
        var login = request.Read<LoginRequestData>();
        var (account, status) = Recovery.Find(server, login);
        if (account == null)
            return new Reply(status) { Cookie = GameServer.MakeCookie(request.Sender) };
        // The device's unsent events belong to the account whose key it has saved, even if the player logs in to another account.
        if (Recovery.FindKnown(server, login) is { } sender && login.RecoveryBatch != null)
            server.ApplyEvents(sender, login.RecoveryBatch);
        server.LogIn(account, null);
        account.Data.Device = login.DeviceUDID;
        return Send(server, account.Player, account, login.CachedScriptHash, login.CachedJsScriptHash);
    }

    /// <summary>Creates an account for a new player, or finds the existing account of the device, and returns the player's data.</summary>
    /// <remarks>If the device already has an account, the player may have lost the first response or the game's settings.</remarks>
    /// <param name="sender">The device's id, a slash, and the device's saved key, if any. The server does not know this key.</param>
    static Reply SignUp(GameServer server, string sender)
    {
        var device = sender.Split('/')[0];
        var account = server.FindLast(device) ?? server.Register();
        account.Data.Device = device;
        server.LogIn(account, null);
        return Send(server, account.Player, account);
    }

    /// <summary>Returns the response that contains a player's data, the game rules and the JavaScript program.</summary>
    /// <remarks>Also remembers for the rankings whose city the game shows.</remarks>
    /// <param name="player">The data to send. During a visit, it belongs to another player.</param>
    /// <param name="account">The account of the player who receives the response.</param>
    internal static Reply Send(GameServer server, LoadData player, Account? account, string? cachedRules = null,
        string? cachedProgram = null)
    {
        var data = ThriftCodec.FromBytes<LoadData>(ThriftCodec.ToBytes(player));
        account?.ShownPlayer = (int)player.Id;
        data.ServerTime = server.Now;
        data.SettingsData.Count = data.SettingsData.SettingsData.Count;
        server.Content.AddScripts(data, cachedRules, cachedProgram);
        return new Reply(data) { Cookie = GameServer.MakeCookie(account) };
    }
}
