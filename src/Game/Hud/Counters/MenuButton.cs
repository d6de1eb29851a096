namespace Pellorin.Hud;

/// <summary>The button that opens the build menu, with a badge for the number of buildings that the player can build.</summary>
/// <remarks>Instead of the number, the badge can show that there is something new in the menu.</remarks>
public sealed class MenuButton : LoadingStateHandler
{
    /// <summary>The interval in seconds at which the number on the button repeats its animation.</summary>
    const float buildingBadgeInterval = 8;

    /// <summary>How many categories of the build menu are included in the number on the button.</summary>
    /// <remarks>These are all categories except the last one, the decorations.</remarks>
    const int countedCategories = 5;

    /// <summary>The index of the build menu's category for decorations, some of which are paid with tokens that the player wins.</summary>
    /// <remarks>New decorations of this type have a badge of their own.</remarks>
    const int tokenCategory = 5;

    readonly MaskableGraphicButton menuButton = new(() => _navigator.Push(Navigator.ScreenType.menu));
    readonly Label counterText = Kit.Caption(20);
    SceneObject availableBadge = null!, newBadge = null!, newTokenBuildingBadge = null!;

    public SceneObject Build() => new(nameof(MenuButton), new Box(104, 104))
    {
        this,
        menuButton,
        new ButtonTrainingListener { key = { "point_build_menu" } },
        Kit.Picture("menu"),
        (availableBadge = new("Available", Badge())
        {
            Kit.Picture("badge"),
            new SceneObject("Number", Box.Fill(new(3, 2, 3, 4))) { counterText },
        }),
        (newBadge = new("New", Badge()) { Kit.Picture("badge-new") }),
        (newTokenBuildingBadge = new("NewToken", Badge()) { Kit.Picture("badge-token") }),
    };

    static Box Badge() => Box.At(4, 4, 40, 40, Anchor.TopRight);

    protected override Task OnMapLoaded()
    {
        MenuData.instance.Onupdate += MenuData_Onupdate;
        _player.OnBuildingButtonUpdate += () => Indicator.Punch(SceneObject);
        MenuData.instance.Refresh();
        return Task.CompletedTask;
    }

    protected override void OnDestroyed() => MenuData.instance.Onupdate -= MenuData_Onupdate;

    void MenuData_Onupdate(Events.OnRefreshEventArgs? args)
    {
        if (args?.type != tokenCategory)
            UpdateBadge();
    }

    void UpdateBadge()
    {
        CancelDelay(BuildingCounterAnimation);
        var hasNewToken = UserPrefs.GetInt(UserPrefs.prefKey.new_badge_token_building, 0) == 1;
        var sum = MenuData.instance.Where(category => category.Key < countedCategories)
            .Sum(category => Math.Max(0, category.Value.numAvailables));
        var showNewBadge = UserPrefs.GetInt(UserPrefs.prefKey.new_badge, 0) == 0;
        newTokenBuildingBadge.Active = hasNewToken;
        newBadge.Active = !hasNewToken && sum > 0 && showNewBadge;
        availableBadge.Active = !hasNewToken && sum > 0 && !showNewBadge;
        counterText.Text = Kit.Number(sum);
        if (availableBadge.Active)
            Repeat(BuildingCounterAnimation, buildingBadgeInterval, buildingBadgeInterval);
    }

    void BuildingCounterAnimation()
    {
        availableBadge.Transform.LocalScale = new(2, 2, 1);
        App.Tweens.Scale(availableBadge, Vector3.One);
    }
}
