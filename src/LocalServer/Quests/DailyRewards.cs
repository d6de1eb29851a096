namespace Pellorin.LocalServer;

/// <summary>The present of each day. Whoever misses one begins anew.</summary>
static class DailyRewards
{
    const int Wait = 24 * 60 * 60;

    public static void AddTo(GameServer server)
    {
        server.On("OnDailyRewardCollect", Collect);
        server.LoggingIn += account =>
        {
            var nextDay = server.GetEndOfDay(account.Player.DailyRewardLastCollected);
            if (account.Now >= server.GetEndOfDay(nextDay))
                account.Player.DailyRewardIteration = 1;
        };
    }

    /// <summary>
    /// When the last present was taken, as the game is told: it waits for 24 hours from then. So there is one on each day of the
    /// calendar, at whatever hour he comes.
    /// </summary>
    public static int TellLast(GameServer server, LoadData player) => server.GetEndOfDay(player.DailyRewardLastCollected) - Wait;

    static void Collect(PlayerAction action)
    {
        var (account, player) = (action.Account, action.Player);
        account.Fire("OnDailyRewardCollect", "player");
        player.DailyRewardLastCollected = action.Time;
        var last = account.Ask("maxDailyRewardIteration", "player").AsInt;
        player.DailyRewardIteration = player.DailyRewardIteration >= last ? 1 : player.DailyRewardIteration + 1;
        player.SettingsData.SettingsData[ProfileKeyValueManager.SETTINGS_SOCIAL_TOTAL_GIFTS_SENT] = "0";
    }
}
