namespace Pellorin.LocalServer;

/// <summary>The present of each day. Whoever misses one begins anew.</summary>
static class DailyRewards
{
    const int LongestGap = 48 * 60 * 60;

    public static void AddTo(GameServer server)
    {
        server.On("OnDailyRewardCollect", Collect);
        server.LoggingIn += account =>
        {
            // the game waits for 24 hours from then: so there is one on each day of the calendar, at whatever hour he comes
            account.Player.DailyRewardLastCollected = server.GetStartOfDay(account.Player.DailyRewardLastCollected);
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
