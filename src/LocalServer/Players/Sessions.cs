namespace Pellorin.LocalServer;

/// <summary>The ways into a city, and what the player does there.</summary>
static class Sessions
{
    public static void AddTo(GameServer server)
    {
        server.Paths["player/load"] = request => LogIn(server, request);
        server.Paths["player/signup"] = request => SignUp(server, request["udid"]);
        server.Paths["event/timesync"] = _ =>
        {
            server.WakeInTime(); // asked after a sleep or a jump of the clock, which its timer has not counted
            return new NetworkResultData { ServerTime = server.Now };
        };
        server.Paths["event/fire"] = request => server.Follow(request.Account, request.Read<NetworkEventBatch>());
    }

    /// <summary>
    /// As a rule the device knows the account's salt. For an unknown one the client signs up. Another refusal leaves the running session as
    /// it is.
    /// </summary>
    static Reply LogIn(GameServer server, GameRequest request)
    {
        var login = request.Read<LoginRequestData>();
        var (account, status) = Recovery.Find(server, login);
        if (account == null)
            return new Reply(status) { Cookie = GameServer.MakeCookie(request.Sender) };
        // what waits on the device was done by the account whose salt is there, whichever is opened
        if (Recovery.FindKnown(server, login) is { } sender && login.RecoveryBatch != null)
            server.Follow(sender, login.RecoveryBatch);
        server.LogIn(account, null);
        account.Data.Device = login.DeviceUDID;
        return Send(server, account.Player, account, login.CachedScriptHash, login.CachedJsScriptHash);
    }

    /// <summary>Whoever got no answer the first time, or has lost his settings, has a city already.</summary>
    /// <param name="sender">The device's id, "/", and a key that the server did not know.</param>
    static Reply SignUp(GameServer server, string sender)
    {
        var device = sender.Split('/')[0];
        var account = server.FindLast(device) ?? server.Register();
        account.Data.Device = device;
        server.LogIn(account, null);
        return Send(server, account.Player, account);
    }

    /// <param name="account">Who asks; on a visit the player is somebody else.</param>
    internal static Reply Send(GameServer server, LoadData player, Account? account, string? cachedRules = null, string? cachedProgram = null)
    {
        var data = ThriftCodec.FromBytes<LoadData>(ThriftCodec.ToBytes(player));
        data.ServerTime = server.Now;
        data.DailyRewardLastCollected = DailyRewards.TellLast(server, player);
        data.SettingsData.Count = data.SettingsData.SettingsData.Count;
        server.Content.AddScripts(data, cachedRules, cachedProgram);
        return new Reply(data) { Cookie = GameServer.MakeCookie(account) };
    }
}
