namespace Pellorin.Buildings;

/// <summary>
/// The first page of the build menu: a large button for each category, with the number of buildings that the player can still build.
/// </summary>
public sealed class MenuMainView : DravelObject
{
    /// <summary>
    /// The names of the building types whose images represent the categories of the build menu, in the order of the categories.
    /// </summary>
    static readonly string[] examples = ["smallHouse", "plantProducer", "rabbit", "ecosystem", "pink", "bigTree"];

    readonly Badge[] badges = [.. examples.Select(_ => new Badge())];
    readonly TrainingHintListener[] hints = [.. examples.Select(_ => new TrainingHintListener())];
    readonly SceneObject newTokenBadge = new("NewToken", Box.At(8, 8, 48, 48, Anchor.TopRight)) { Kit.Picture("badge-token") };

    /// <summary>Raised when the player has chosen a category of the build menu, with the number of that category.</summary>
    public event Action<int>? Chosen;

    public SceneObject Build()
    {
        var buttons = new SceneObject("Categories", Box.Fill())
        {
            this,
            new Grid(300, 250) { FillsLines = true, Spacing = new(24), Align = Anchor.Center },
            // This page is as high as the page of a category, so that the buttons to close and to go back stay in the same position.
            new MinimumHeight(ScreenFrame.LargerThanAnyWindow),
        };
        for (var category = 0; category < examples.Length; category++)
            buttons.Add(Category(category));
        return buttons;
    }

    public void Open()
    {
        SetNewBadgesForEachButton();
        for (var category = 0; category < examples.Length; category++)
            hints[category].ListenFor(MenuData.instance.GetValueOrDefault(category) ?? new(category));
    }

    public void SetNewBadgesForEachButton()
    {
        for (var category = 0; category < MenuTabs.Decorations; category++)
            badges[category].Number = Math.Max(0, MenuData.instance.GetValueOrDefault(category)?.numAvailables ?? 0);
        newTokenBadge.Active = UserPrefs.GetInt(UserPrefs.prefKey.new_badge_token_building, 0) != 0;
    }

    SceneObject Category(int category)
    {
        var example = new SkeletonGraphic();
        example.ShowMapElement(examples[category]);
        return new("Category", Box.Fill())
        {
            Kit.Picture("card"),
            new Button(() => Chosen.Raise(handler => handler(category))),
            new ButtonTrainingListener { key = { category == MenuTabs.Homes ? "point_menu_homes" : $"point_menu_category_{category}" } },
            hints[category],
            hints[category].BuildMark(Box.At(12, -12, 72, 72, Anchor.TopLeft)),
            new SceneObject("Example", Box.Fill(new(40, 18, 40, 66))) { example },
            new SceneObject("Name", Box.Bottom(46, 20))
            {
                new Label { FontSize = 28, SmallestSize = 16, IsBold = true, Color = Kit.Ink }, new TextLocalization($"cate_{category}"),
            },
            category == MenuTabs.Decorations ? newTokenBadge : Kit.Badge(badges[category]),
        };
    }
}
