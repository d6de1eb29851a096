namespace Pellorin.Buildings;

/// <summary>A card in the build menu that shows a building type with its price, or the reason why the player cannot build it now.</summary>
/// <remarks>The card also shows the number of buildings. Its back describes the building type.</remarks>
public sealed class MenuBuildingItemRenderer : MenuItemRenderer
{
    /// <summary>The width of a card in the build menu, in design units.</summary>
    public const float Width = 196;

    /// <summary>The height of a card in the build menu, in design units.</summary>
    public const float Height = 246;

    /// <summary>A limit which means that the player may build any number of buildings of a type, so that the card shows no limit.</summary>
    /// <remarks>The rules of the local server use -1 instead.</remarks>
    const int UnlimitedCount = 1_000_000;

    static readonly Color availableColor = Kit.Ink, unavailableColor = Kit.Ink.WithAlpha(0.75f);

    /// <summary>The color that darkens the image of a building type that the player cannot build yet.</summary>
    static readonly Color hiddenColor = new(0.22f, 0.22f, 0.22f);

    readonly TrainingHintListener hintListener = new();
    readonly SkeletonGraphic buildingGraphic = new();
    readonly TextLocalization titleTextLocalization = new(), reqTextLocalization = new(), unavailableText = new(), helpText = new();
    readonly TextLocalization availablesText = new(), peopleText = new();
    readonly Picture reqImage = new() { PreservesAspect = true };
    readonly Button helpButton = new(), backButton = new();
    readonly Label reqText = Number(), peopleLabel = Number();
    SceneObject allItems = null!, frontObjects = null!, backObjects = null!;
    SceneObject price = null!, people = null!, counter = null!, reason = null!, floatableText = null!, hasEnoughPeople = null!;

    MenuBuildingData _data = null!;
    Vector2 initialIconPosition;

    /// <summary>The scale at which the card shows the building's image while no animation changes it.</summary>
    Vector2 localScale = Vector2.One;

    bool IsUnlockedSoon => _data is { unlockedButNotAvailable: true, nextAvailable: >= 1 };

    public static SceneObject Build()
    {
        var card = new MenuBuildingItemRenderer();
        return new("Card", Box.Fill())
        {
            card,
            card.focusListener,
            card.hintListener,
            (card.allItems = new("AllItems", Box.Fill())
            {
                new CardBackground(card),
                (card.frontObjects = card.Front()),
                (card.backObjects = card.Back()),
            }),
        };
    }

    public MenuBuildingData GetData() => _data;

    public override void SetData(object data)
    {
        _data = (MenuBuildingData)data;
        ListenForTutorial();
        foreach (var moving in (SceneObject[])[buildingGraphic.SceneObject, reason, counter, allItems])
            App.Tweens.Stop(moving);
        CancelDelay(PunchNew);
        ShowFrontsideInstantly();
        ShowPicture();
        titleTextLocalization.SetText(true, _data.rules.name, []);

        var isAvailable = _data.available;
        (price.Active, reason.Active) = (isAvailable, !isAvailable);
        people.Active = isAvailable && _data.rules.menuType != MenuTabs.Decorations;
        floatableText.Active = isAvailable && _data.rules is { floatable: true, menuType: MenuTabs.Decorations };
        counter.Active = (isAvailable ? _data.constructionLimit != -1 : IsUnlockedSoon) && _data.totalAvailablesInMyLevel != UnlimitedCount;
        availablesText.SetText(false, Kit.Ratio(_data.numExists, _data.totalAvailablesInMyLevel));
        helpButton.SceneObject.Active = _localization.HasValueForKey(_data.rules.name + "_back_info");
        if (isAvailable)
            ShowCosts();
        else
            ShowReason();
    }

    /// <summary>Emphasizes the reason why the building cannot be built, if the player clicks the card of such a building.</summary>
    public override void StateChanged(States newState, States oldState)
    {
        base.StateChanged(newState, oldState);
        if (newState != States.selected || _data == null)
            return;
        if (!_data.available)
            Grow(IsUnlockedSoon ? counter : reason);
        else if (_data.rules.isTokenDecoration && !_data.constructionRequirements.enough)
            Grow(price);
    }

    protected override Task OnCreated()
    {
        initialIconPosition = buildingGraphic.Box.AnchoredPosition;
        helpButton.Clicked += () => Flip(ShowBackside);
        backButton.Clicked += () => Flip(ShowFrontside);
        return base.OnCreated();
    }

    protected override void OnDestroyed() => focusListener.Forget();

    void ListenForTutorial()
    {
        focusListener.key.Clear();
        focusListener.key.Add("point_building_button_" + _data.rules.name);
        hintListener.ListenFor(_data);
        focusListener.ShowArrowIfKeyMatch();
    }

    void ShowPicture()
    {
        var rules = _data.rules;
        buildingGraphic.ShowMapElement(rules.name);
        localScale = rules.overrideAutoUIScale ? new(rules.scaleUI) : Vector2.One;
        buildingGraphic.Box.AnchoredPosition = initialIconPosition
            + (rules.overrideAutoUIScale ? new(rules.pivotX, rules.pivotY) : Vector2.Zero);
        SetIconScaleToDefault();
        buildingGraphic.Color = _data.available || _data.unlockedButNotAvailable ? Color.White : hiddenColor;
        titleTextLocalization.Get<Label>()!.Color = _data.available || _data.unlockedButNotAvailable ? availableColor : unavailableColor;
    }

    void ShowCosts()
    {
        var costs = _data.constructionRequirements;
        // Tokens have no price, so decorations that cost tokens would also count as free.
        var isFree = costs.free && !_data.rules.isTokenDecoration;
        reqImage.SceneObject.Active = !isFree;
        if (isFree)
            reqTextLocalization.SetText(true, "skip_free", []);
        else
        {
            reqImage.Sprite = Kit.Sprite(costs[0].product.name);
            reqTextLocalization.SetText(false,
                _data.rules.isTokenDecoration ? Kit.Ratio(costs[0].product.numAvailables, costs[0].count) : Kit.Number(costs[0].count));
        }
        reqText.Color = costs.enough ? availableColor : Kit.Alarm;

        hasEnoughPeople.Active = false;
        if (_data.rules.menuType == MenuTabs.Homes)
        {
            peopleText.SetText(false, "+" + Kit.Number(_data.startPopulationValue));
            peopleLabel.Color = availableColor;
        }
        else if (_data.rules.menuType != MenuTabs.Decorations)
        {
            var needed = _data is { numExists: 0, totalAvailablesInMyLevel: >= 1 }
                ? _data.firstRequiredPopulation : _data.requiredPopulation;
            people.Active = needed > 0;
            peopleText.SetText(false, Kit.Number(needed));
            // Without the check mark, the population beside the price would look like a part of the price.
            hasEnoughPeople.Active = needed <= _player.population;
            peopleLabel.Color = hasEnoughPeople.Active ? availableColor : Kit.Alarm;
        }
        // The price and population of a wonder planet have many digits. They fit side by side only in a smaller font.
        reqText.FontSize = peopleLabel.FontSize = _data.rules.menuType == MenuTabs.Wonders ? 17 : 20;
        if (_data.numExists == 0)
            Delay(PunchNew, 0.2f);
    }

    void ShowReason()
    {
        if (_data.unlockedButNotAvailable && _data.nextAvailable != 0)
            unavailableText.SetText(true, "building_next_available", Kit.Number(_data.nextAvailable));
        else if (_player.level < _data.unlockLevel)
            unavailableText.SetText(true, "building_not_available2", Kit.Number(_data.unlockLevel));
        else
            unavailableText.SetText(true, "cant_build_more", []);
    }

    /// <summary>Makes the building's image pulse, to point out a building type of which the player has none yet.</summary>
    void PunchNew() => App.Tweens.PunchScale(buildingGraphic.SceneObject, new(0.25f, 0.25f, 0), 1, onEnd: SetIconScaleToDefault);

    void SetIconScaleToDefault() => buildingGraphic.Transform.LocalScale = new(localScale, 1);

    static void Grow(SceneObject text)
    {
        text.Transform.LocalScale = new(1.2f, 1.2f, 1);
        App.Tweens.Scale(text, Vector3.One, 0.5f);
    }

    /// <summary>Turns the card over with an animation, and calls the given function halfway to show the other side.</summary>
    void Flip(Action showOtherSide) => App.Tweens.Value(allItems, 1, 0, SetObjectsScale, 0.1f, Ease.OutSine, onEnd: () =>
    {
        showOtherSide();
        App.Tweens.Value(allItems, 0, 1, SetObjectsScale, 0.1f, Ease.InSine);
    });

    void SetObjectsScale(float value) => allItems.Transform.LocalScale = new(value, 1, 1);

    void ShowFrontside() => (frontObjects.Active, backObjects.Active) = (true, false);

    void ShowBackside()
    {
        (frontObjects.Active, backObjects.Active) = (false, true);
        helpText.SetText(true, _data.rules.name + "_back_info", []);
    }

    void ShowFrontsideInstantly()
    {
        SetObjectsScale(1);
        (reason.Transform.LocalScale, counter.Transform.LocalScale, price.Transform.LocalScale) = (Vector3.One, Vector3.One, Vector3.One);
        ShowFrontside();
    }

    SceneObject Front() => new("Front", Box.Fill())
    {
        new SceneObject("Icon", Box.Fill(new(14, 30, 14, 98))) { buildingGraphic },
        (counter = new("Counter", Box.At(-8, -8, 76, 32, Anchor.TopRight))
        {
            Kit.Picture("cell"), new SceneObject("Text", Box.Fill(new(6, 2, 6, 3))) { Number(19), availablesText },
        }),
        new SceneObject("Help", Box.At(6, -6, 42, 42, Anchor.TopLeft)) { Kit.Picture("info"), helpButton },
        hintListener.BuildMark(Box.At(4, -54, 58, 58, Anchor.TopLeft)),
        new SceneObject("Title", Box.Bottom(46, 54))
        {
            new SceneObject("Text", Box.Fill(new(10, 0, 10, 0))) { Number(22), titleTextLocalization },
        },
        (floatableText = new("Floatable", Box.Top(22, 8))
        {
            new SceneObject("Text", Box.Fill(new(10, 0, 10, 0))) { Number(15), new TextLocalization("floatable") },
        }),
        (reason = new("Reason", Box.Bottom(44, 14))
        {
            new SceneObject("Text", Box.Fill(new(12, 0, 12, 0))) { Wrapped(17), unavailableText },
        }),
        new SceneObject("Costs", Box.Bottom(38, 18))
        {
            new Row { Spacing = 10, Align = Anchor.Center },
            (price = new("Price", new Box(null, 38))
            {
                new Row { Spacing = 3, Align = Anchor.Center },
                new SceneObject("Icon", new Box(30, 34)) { reqImage },
                new SceneObject("Text", new Box(null, 36)) { reqText, reqTextLocalization },
            }),
            (people = new("People", new Box(null, 38))
            {
                new Row { Spacing = 3, Align = Anchor.Center },
                new SceneObject("Icon", new Box(30, 30))
                {
                    new Picture(Kit.Sprite("population")) { PreservesAspect = true },
                    (hasEnoughPeople = new("HasEnough", Box.At(-3, -3, 18, 18, Anchor.BottomRight)) { Kit.Picture("chosen") }),
                },
                new SceneObject("Text", new Box(null, 36)) { peopleLabel, peopleText },
            }),
        },
    };

    SceneObject Back() => new("Back", Box.Fill(), active: false)
    {
        new SceneObject("Text", Box.Fill(new(14, 50, 14, 20))) { Wrapped(20), helpText },
        new SceneObject("Turn", Box.At(6, -6, 42, 42, Anchor.TopLeft)) { Kit.Picture("next"), backButton },
    };

    static Label Number(float size = 22) =>
        new() { FontSize = size, SmallestSize = size * 0.5f, IsBold = true, Color = Kit.Ink, Anchor = Anchor.Center };

    static Label Wrapped(float size) =>
        new() { FontSize = size, SmallestSize = size * 0.6f, Wraps = true, Color = unavailableColor, Anchor = Anchor.Center };
}
