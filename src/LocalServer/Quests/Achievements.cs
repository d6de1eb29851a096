namespace Pellorin.LocalServer;

/// <summary>Counts the player's progress towards achievements, and gives the rewards for them.</summary>
/// <remarks>The counters and the collected rewards are saved in the player's settings.</remarks>
static class Achievements
{
    public static void AddTo(GameServer server)
    {
        server.On("OnAchievementRewardCollect", action =>
        {
            var hadAll = HasAll(action.Account);
            Collect(action);
            if (!hadAll && HasAll(action.Account))
                server.Award(action.Account, "allAchievementsReward_info", action.Time, "allAchievementsReward");
        });
        server.EventApplied += action => Count(server.Content.Assets, action);
    }

    static void Collect(PlayerAction action)
    {
        var (type, phase) = (action["type"], action["phase"]);
        action.Account.Fire("OnAchievementRewardCollect", "achievement", ("type", $"{type}_{phase}"));
        action.Player.SettingsData.SettingsData[type] = phase;
    }

    /// <summary>Whether the player has collected the rewards of all achievements.</summary>
    /// <remarks>The achievement for rating the game is not needed.</remarks>
    static bool HasAll(Account account) =>
        account.Ask("achievements", "achievement").AsMap!.Values.Select(step => step.AsMap!["type"].AsString)
        .All(step => step == "achievement_rate_1" || account.Player.Setting(step[..^2]) >= step[^1] - '0');

    static void Count(AssetsData assets, PlayerAction action)
    {
        var counter = AchievementCounters.GetCounterName(action.Event.Type, action.Event.Parameters,
            product => MakerOf(assets, action.Account, product),
            () => HasLeft(action));
        if (counter != null)
            action.Player.Raise(counter, 1);
        CountIncome(action.Player, action.Player.Money - action.MoneyBefore);
    }

    /// <summary>Adds received money to the player's total income, which counts for an achievement.</summary>
    /// <remarks>Money that the player has bought also counts. Negative amounts are ignored.</remarks>
    public static void CountIncome(LoadData player, int money)
    {
        if (money > 0)
            player.Raise(ProfileKeyValueManager.METRIC_TOTAL_GOLD, money);
    }

    static BuildingsRules? MakerOf(AssetsData assets, Account account, string product) => account.GetNamesInTable("factory")
        .Where(factory => account.Ask("availableProducts", factory).AsMap!.Values.Any(made => made.AsString == product))
        .Select(factory => assets.buildingslist.GetValueOrDefault(MapElement.GetType(factory))).FirstOrDefault();

    /// <summary>Whether the caravan that the player has loaded with the given action has left, because all its wagons are full.</summary>
    static bool HasLeft(PlayerAction action) => action.Event.Parameters.TryGetValue("lineIndex", out var position)
        && action.Player.Ports.SelectMany(port => port.Lines ?? [])
            .Any(line => line.Position.ToString() == position && line.ArrivalTime > action.Time);
}
