namespace Pellorin.Map;

// Shortly after the start of the game, adds the buildings that every city should have.
public partial class SceneManager
{
    /// <summary>The time in seconds from the start of the game until missing buildings are added to the city.</summary>
    /// <remarks>By then, all listeners are ready to receive events about new buildings.</remarks>
    const float MigrationDelay = 0.1f;

    protected override Task OnLoaderKilled()
    {
        if (!AppController.MAP_VISIT)
            Delay(DoBuildingMigrations, MigrationDelay);
        return base.OnLoaderKilled();
    }

    void DoBuildingMigrations()
    {
        Migrate("order", () => IsMissing("order"));
        Migrate("tradeCenter", () => IsUnlocked("tradeCenter") && IsMissing("tradeCenter"), showsIt: true);
        Migrate("harbor", () => IsUnlocked("harbor") && IsMissing("harbor"), SetUpHarbor);
        Migrate("tribeBuilding", () => IsMissing("tribeBuilding"));
        Migrate("shop", () => IsMissing("shop"));
        Migrate("achievementBuilding", () => IsMissing("achievementBuilding"));

        static void Migrate(string name, Func<bool> isNecessary, Action? then = null, bool showsIt = false) => Try(
            new BuildingMigration(name, isNecessary)
            {
                MigrateCallback = then, moveCameraToBuilding = showsIt, zoomCamera = showsIt,
            }.Migrate, name);
    }

    bool IsMissing(string name) => !mapElements.Any(element => element.typeString == name);

    static bool IsUnlocked(string name) => _player.level >= _scriptEngine.GetVariable("@unlockLevel", new ExecutionContext(name)).AsInt;

    /// <summary>Loads the data of the harbor and of the tribe ship from the player's data into a newly added harbor.</summary>
    /// <remarks>Only logs a warning if the player's data does not contain a harbor. Also initializes the ship race.</remarks>
    void SetUpHarbor()
    {
        var harbor = mapElements.Get<Harbor>(MapElement.Type.harbor);
        var port = _player.loadedData.Ports?.Find(port => port.BaseData.Type == (int)MapElement.Type.harbor);
        if (harbor == null)
            Qeltlogger.LogWarning("MigrateCallback: harborBuilding is null.");
        else if (port == null)
            Qeltlogger.LogWarning("MigrateCallback: port data is null.");
        else
            harbor.Init(port);
        CoopManager.instance?.Initialize();
    }
}
