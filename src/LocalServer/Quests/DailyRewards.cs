namespace Pellorin.LocalServer;

/// <summary>The present of each day. Whoever misses one begins anew.</summary>
static class DailyRewards
{
    /// <summary>The player can come back the next day at any hour, and a little later.</summary>
    const int LongestGap = 45 * 60 * 60;

    public static void AddTo(GameServer server)
    {
        server.On("OnDailyRewardCollect", Collect);
        server.LoggingIn += account =>
        {
            if (account.Now - account.Player.DailyRewardLastCollected >= LongestGap)
                account.Player.DailyRewardIteration = 1;
        };
    }

    static void Collect(PlayerAction action)
    {
        var (account, player) = (action.Account, action.Player);
        account.Fire("OnDailyRewardCollect", "player");
        player.DailyRewardLastCollected = action.Time;
        var last = account.Ask("maxDailyRewardIteration", "player").AsInt;
        player.DailyRewardIteration = player.DailyRewardIteration >= last ? 1 : player.DailyRewardIteration + 1;
        player.SettingsData.SettingsData["social.totalGiftsSent"] = "0";
    }
}
