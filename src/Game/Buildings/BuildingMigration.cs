namespace Pellorin.Buildings;

/// <summary>Puts up a building that every city should have, where one lacks it.</summary>
/// <param name="buildingName">Its kind.</param>
/// <param name="isMigrationNecessary">Whether the city lacks it.</param>
public sealed class BuildingMigration(string buildingName, Func<bool> isMigrationNecessary)
{
    readonly MenuBuildingData buildingData =
        MenuData.GetMenuItem(AppController.instance!.assetsData.buildings.First(rules => rules.name == buildingName));

    /// <summary>Runs after the attempt, whatever came of it.</summary>
    public Action? MigrateCallback { get; init; }

    /// <summary>It stands there, opened, before the player has seen it.</summary>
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
