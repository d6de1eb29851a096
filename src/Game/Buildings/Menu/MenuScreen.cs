namespace Pellorin.Buildings;

/// <summary>The build menu, where the player first chooses a category and then a building type.</summary>
public sealed class MenuScreen : BaseScreen
{
    /// <summary>What the build menu currently shows: the list of all categories (MainView) or one of the categories.</summary>
    public enum ViewTypes
    {
        MainView = -1, SubViewResidentials, SubViewAgriculturals, SubViewFoods, SubViewIndustrials, SubViewDecorations,
    }

    readonly Button back = new() { DisabledColor = ScreenFrame.DisabledCornerColor };
    readonly MenuMainView menuMainView = new();
    readonly MenuSubView menuSubView = new();
    readonly TextLocalization mainTitle = new();
    readonly TextLocalization oxygenText = new();

    ViewTypes activeView = ViewTypes.MainView;

    public static SceneObject Build()
    {
        var screen = new MenuScreen();
        screen.back.Clicked += screen.ShowMainBuildingsView;
        screen.menuMainView.Chosen += screen.ShowSubBuildingsViewByType;
        var view = ScreenFrame.Page(screen, screen.mainTitle, Counters.BuildForPage(), screen.People(),
            screen.menuMainView.Build(), screen.menuSubView.Build());
        var arrow = ScreenFrame.Pointer(pointsToStart: true);
        arrow.Add(screen.back);
        view.Find("Page")!.Add(new SceneObject("Back", new Box(64, 64)
        {
            IgnoresLayout = true, AnchorMin = new(0, 1), AnchorMax = new(0, 1), AnchoredPosition = new(8, -4),
        }) { arrow });
        return view;
    }

    public override void Open(ScreenArgs? args)
    {
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        base.Open(args);
    }

    /// <summary>Opens the build menu with the list of categories, or with the category or building type that the arguments name.</summary>
    /// <remarks>
    /// The payload can contain "selectedTab" (the category) or "buildingType" (the type to scroll to in its category). For decorations, the
    /// menu opens with the list of categories.
    /// </remarks>
    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        oxygenText.SetText(false, Kit.Number(_player.population));
        var wanted = Enum.TryParse<MapElement.Type>(payload?.GetValueOrDefault("buildingType")?.ToString(), out var type)
            ? _appController.assetsData.GetBuilding(type) : null;
        activeView = Enum.TryParse<ViewTypes>((wanted?.menuType ?? payload?.GetValueOrDefault("selectedTab"))?.ToString(), out var view)
            && Enum.IsDefined(view) ? view : ViewTypes.MainView;
        payload = null;
        menuSubView.wanted = wanted;
        if (activeView == ViewTypes.MainView)
            ShowMainBuildingsView();
        else
            ShowSubBuildingsViewByType((int)activeView);
    }

    public void ShowMainBuildingsView()
    {
        Show(isMain: true, "buildingsMenu");
        menuMainView.Open();
    }

    public void ShowSubBuildingsViewByType(int category)
    {
        Show(isMain: false, "cate_" + category);
        menuSubView.Open(category);
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        if (menuSubView.SceneObject.Active)
            menuSubView.ScreenPushTransitionCompleted();
    }

    void Show(bool isMain, string title)
    {
        mainTitle.SetText(true, title, []);
        (menuMainView.SceneObject.Active, menuSubView.SceneObject.Active, back.SceneObject.Active) = (isMain, !isMain, !isMain);
    }

    /// <summary>
    /// Creates the display of the city's population beside the player's money, because some buildings in the build menu require a certain
    /// population.
    /// </summary>
    SceneObject People() => new("People", new Box(116, 46)
    {
        IgnoresLayout = true, AnchorMin = new(0, 1), AnchorMax = new(0, 1), AnchoredPosition = new(234, 61),
    })
    {
        Kit.Picture("counter"),
        new SceneObject("Value", Box.Fill(new(44, 3, 8, 5))) { Kit.Caption(22), oxygenText },
        new SceneObject("Icon", Box.At(-5, 1, 50, 50, Anchor.Left)) { Kit.Picture("population") },
    };
}
