namespace Pellorin.Players;

/// <summary>The delegates and arguments of the events that the player's state raises.</summary>
public static class PlayerEvent
{
    /// <param name="args">Always null.</param>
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

    /// <summary>The old and the new value of a number that belongs to the player, such as money, experience or rank.</summary>
    /// <param name="type">The type of the changed item. None for a change of the player's rank or likes.</param>
    public sealed record PlayerChangesArgs(Resource.Type type, int newValue, int oldValue);

    /// <param name="hasAnimation">Whether the counter on the screen plays an animation.</param>
    public sealed record PlayerGUIUpdateArgs(bool hasAnimation);

    /// <param name="couldBeCollected">False if the items did not fit into the warehouse.</param>
    public sealed record PlayerAchieveHappenArgs(bool couldBeCollected);
}
