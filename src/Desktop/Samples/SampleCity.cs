namespace Pellorin.Desktop;

/// <summary>Opens the screens with which the player changes the city, such as the build menu.</summary>
static class SampleCity
{
    static SceneManager City => SceneManager.instance!;

    static Building House => (Building)City.mapElements.GetAll(MapElement.Type.smallHouse)[0];

    /// <summary>Opens the build menu in the category with the given index, or the overview of all categories for -1.</summary>
    public static void OpenMenu(int category)
    {
        var menu = (MenuScreen)Navigator.instance!.Push(Navigator.ScreenType.menu)!;
        if (category >= 0)
            menu.ShowSubBuildingsViewByType(category);
    }

    public static void Place() =>
        City.CreateBuilding(new(AppController.instance!.assetsData.GetBuilding(MapElement.Type.smallHut)!), inLoop: false);

    public static void PlaceOnAnother()
    {
        Place();
        var preview = TileTouchHandler.PREVIEWED_ELEMENT!;
        // The red tiles below the building only appear if it moves after its first frame.
        preview.Delay(() => preview.DispatchMoveEvent(new(House.Transform.Position, isBegin: false, isEnd: false,
            [.. Enumerable.Repeat(false, preview.size.x * preview.size.z)])), 0.1f);
    }

    public static void Edit()
    {
        House.Select(true);
        Building.EDIT_MODE = true;
        Navigator.instance!.Push(Navigator.ScreenType.editmode, new(House, null));
    }

    public static void OpenHome() => House.Select(false);

    public static void OpenDecoration() =>
        Navigator.instance!.Push(Navigator.ScreenType.decoration, new(City.mapElements.GetAll(MapElement.Type.bigTree)[0], null));

    public static void OpenLand() => City.mapElements.OfType<Obstacle>().First(land => !land.locked).Select(false);

    public static void OpenCatalogue() => Navigator.instance!.Push(Navigator.ScreenType.buildinginfo, new(House, null));
}
