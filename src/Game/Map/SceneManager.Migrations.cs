namespace Pellorin.Map;

// What every city should have comes by itself, once the game has begun.
public partial class SceneManager
{
    /// <summary>Seconds from the game's beginning, so that all who hear of it are ready for a new building.</summary>
    const float MigrationDelay = 0.1f;

    protected override Task OnLoaderKilled()
    {
        if (!AppController.MAP_VISIT)
            Delay(DoBuildingMigrations, MigrationDelay);
        return base.OnLoaderKilled();
    }

    void DoBuildingMigrations()
    {
        Migrate("order", () => Lacks("order"));
        Migrate("tradeCenter", () => IsUnlocked("tradeCenter") && Lacks("tradeCenter"), showsIt: true);
        Migrate("harbor", () => IsUnlocked("harbor") && Lacks("harbor"), SetUpHarbor);
        Migrate("tribeBuilding", () => Lacks("tribeBuilding"));
        Migrate("shop", () => Lacks("shop"));
        Migrate("achievementBuilding", () => Lacks("achievementBuilding"));

        static void Migrate(string name, Func<bool> isNecessary, Action? then = null, bool showsIt = false) => Try(
            new BuildingMigration(name, isNecessary) { MigrateCallback = then, moveCameraToBuilding = showsIt, zoomCamera = showsIt }.Migrate, name);
    }

    bool Lacks(string name) => !mapElements.Any(element => element.typeString == name);

    static bool IsUnlocked(string name) => _player.level >= _scriptEngine.GetVariable("@unlockLevel", new ExecutionContext(name)).AsInt;

    /// <summary>The lines of its ships are known already, if it has ever stood there.</summary>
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
