namespace Pellorin.Buildings;

/// <summary>Adds a building of the given type to a city that was created before every city had such a building.</summary>
public sealed class BuildingMigration(string buildingName, Func<bool> isMigrationNecessary)
{
    readonly MenuBuildingData buildingData =
        MenuData.GetMenuItem(AppController.instance!.assetsData.buildings.First(rules => rules.name == buildingName));

    /// <summary>Called after the attempt to create the missing building, whether or not the building could be created.</summary>
    public Action? MigrateCallback { get; init; }

    /// <summary>Whether the new building is open at once. If not, the player has to open it with a tap.</summary>
    public bool openAutomatically { get; init; } = true;

    public bool moveCameraToBuilding { get; init; }
    public bool zoomCamera { get; init; }

    public void Migrate()
    {
        if (!isMigrationNecessary())
            return;
        Qeltlogger.LogInfo($"BuildingMigration: creating building '{buildingName}'...");
        SceneManager.instance!.CreateBuildingForMigrate(buildingData, openAutomatically, moveCameraToBuilding, zoomCamera);
        MigrateCallback?.Invoke();
    }
}
