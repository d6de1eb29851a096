namespace Pellorin.Desktop;

/// <summary>Opens a sample page that fills the window, and a sample sheet that covers the lower part of the window.</summary>
/// <remarks>Both have as much content as possible.</remarks>
static class SampleScreens
{
    const string LongText = "mapvisit_player_not_available_message";

    public static void OpenPage()
    {
        var screen = new BaseScreen();
        var tabs = new ListUI(() => ScreenFrame.Tab(new SampleTab()));
        Open(screen, ScreenFrame.Page(screen, new("townHall"), Counters.BuildForPage(),
            ScreenFrame.Tabbed(tabs, Kit.Paragraph(new(LongText)), Kit.Icon("logo-planet", 300))));
        tabs.data = ["storage", "smallHouse", "harbor", "tradeCenter"];
        tabs.selectedIndex = 0;
    }

    public static void OpenSheet()
    {
        var screen = new LinkedMapElementScreen();
        var house = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHouse)[0];
        Open(screen, ScreenFrame.Sheet(screen,
            Kit.Icon("money", 96), Kit.Paragraph(new(LongText)), ScreenFrame.UpgradeButton(new())), new(house, null));
    }

    static void Open(BaseScreen screen, SceneObject view, ScreenArgs? args = null)
    {
        view.Active = false;
        Navigator.instance!.SceneObject.Add(view);
        Navigator.instance.Push(screen, args);
    }

    /// <summary>A tab of the sample page. Its data is the name of a building type.</summary>
    sealed class SampleTab : BaseTabButtonItemRenderer
    {
        public override void SetData(object data)
        {
            base.SetData(data);
            Show((string)data, index == 0 ? "storage" : index == 1 ? "population" : "money");
        }
    }
}
