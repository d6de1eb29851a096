namespace Pellorin.LocalServer;

/// <summary>Handles the daily present, which each player can collect once a day.</summary>
/// <remarks>A player who misses a day starts again with the first present.</remarks>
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
    /// Returns the midnight that the game receives as the time of the player's last daily present, in seconds since 1970.
    /// </summary>
    /// <remarks>
    /// The game offers the next present 24 hours after this time, which is always midnight. So the player can collect a present on every
    /// calendar day, at any hour.
    /// </remarks>
    public static int GetLastCollectedForGame(GameServer server, LoadData player) =>
        server.GetEndOfDay(player.DailyRewardLastCollected) - Wait;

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
