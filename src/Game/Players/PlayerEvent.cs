namespace Pellorin.Players;

/// <summary>Handlers and arguments of the player's events.</summary>
public static class PlayerEvent
{
    /// <param name="args">Always absent.</param>
    public delegate void LoadCompleteHandler(Player sender, PlayerChangesArgs? args);

    public delegate void ResourceChangedHandler(Player sender, PlayerChangesArgs args);

    public delegate void XPChangedHandler(Player sender, PlayerChangesArgs args);

    public delegate void LevelUpHandler(Player sender, PlayerChangesArgs args);

    public delegate void RankChangedHandler(Player sender, PlayerChangesArgs args);

    public delegate void LikeChangedHandler(Player sender, PlayerChangesArgs args);

    public delegate void ResourceArrivedHandler(Player sender, PlayerGUIUpdateArgs args);

    public delegate void MoneyArrivedHandler(Player sender, PlayerGUIUpdateArgs args);

    public delegate void GemArrivedHandler(Player sender, PlayerGUIUpdateArgs args);

    public delegate void XPArrivedHandler(Player sender, PlayerGUIUpdateArgs args);

    public delegate void PopulationArrivedHandler(Player sender, PlayerGUIUpdateArgs args);

    public delegate void AchieveHappenedHandler(Player sender, PlayerAchieveHappenArgs args);

    public delegate void PlayerNameChange();

    public delegate void BuildingButtonUpdateHandler();

    /// <param name="type">None for a rank or for likes.</param>
    public sealed record PlayerChangesArgs(Resource.Type type, int newValue, int oldValue);

    /// <param name="hasAnimation">The counter moves to its new value.</param>
    public sealed record PlayerGUIUpdateArgs(bool hasAnimation);

    public sealed record PlayerAchieveHappenArgs(bool couldBeCollected);
}
