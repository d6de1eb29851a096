namespace Pellorin.LocalServer;

/// <summary>The present of each day. Whoever misses one begins anew.</summary>
static class DailyRewards
{
    /// <summary>A present waits for 24 hours, so who comes on each day of the calendar can be that late.</summary>
    const int LongestGap = 72 * 60 * 60;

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
