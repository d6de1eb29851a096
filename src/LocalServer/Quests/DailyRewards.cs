namespace Pellorin.LocalServer;

/// <summary>Handles the daily present, which each player can collect 24 hours after the last one.</summary>
/// <remarks>A player who has not collected it by the end of the following day starts again with the first present.</remarks>
static class DailyRewards
{
    const int Day = 24 * 60 * 60;

    public static void AddTo(GameServer server)
    {
        server.On("OnDailyRewardCollect", Collect);
        server.LoggingIn += account =>
        {
            var nextDay = server.GetEndOfDay(account.Player.DailyRewardLastCollected + Day);
            if (account.Now >= server.GetEndOfDay(nextDay))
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
        player.SettingsData.SettingsData[ProfileKeyValueManager.SETTINGS_SOCIAL_TOTAL_GIFTS_SENT] = "0";
    }
}
