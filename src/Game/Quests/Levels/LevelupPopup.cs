namespace Pellorin.Quests;

/// <summary>Congratulates the player on a new level, and shows which buildings, products and rewards the level brings.</summary>
/// <remarks>The player receives the rewards by pressing OK.</remarks>
public sealed class LevelupPopup : BasePopup
{
    /// <summary>
    /// The delay in seconds before the popup closes, in which the icons of the rewards fly to the counters for money, gems and other items.
    /// </summary>
    const float closeDelay = 1;

    readonly TextLocalization levelup = new(), number = new();
    readonly ListUI buildingList = new(LevelupBuildingItemRenderer.Build);
    readonly ListUI productList = new(LevelupProductItemRenderer.Build);
    readonly ListUI rewardList = new(LevelupRewardItemRenderer.Build);
    readonly AnimatedButton okButton = new();
    readonly SkeletonGraphic mentor = new() { CatchesTouches = false };
    readonly Picture rays = Kit.Picture("shine");
    SceneObject star = null!, buildings = null!, products = null!;

    /// <summary>
    /// Whether the popup is still waiting for the player to click OK, and therefore has not given the rewards for the new level yet.
    /// </summary>
    bool isWaiting;

    public static SceneObject Build()
    {
        var popup = new LevelupPopup();
        var view = PopupFrame.Build(popup, popup.levelup, new SceneObject("Feast", Box.Fill())
        {
            new Row { Spacing = 24, StacksBelowWidth = 800 },
            popup.BuildStage(),
            new SceneObject("News", Box.Fill())
            {
                new Column { Spacing = 16, Align = Anchor.Center },
                PopupFrame.Scrolling(new("Lists", Box.Top()) // Some levels unlock more items than fit into the window.
                {
                    new Column { Spacing = 8, Align = Anchor.Top },
                    (popup.buildings = Group("levelup_buildings", popup.buildingList)),
                    (popup.products = Group("levelup_products", popup.productList)),
                }),
                new SceneObject("Presents", Box.Top(76))
                {
                    new Row { Spacing = 18, Align = Anchor.Center },
                    new SceneObject("List", new Box(null, 60)) { new Grid(150, 60) { Rows = 1, Spacing = new(10) }, popup.rewardList },
                    Kit.Button("green", new("ok_button"), popup.okButton, 220),
                },
            },
        });
        return view;
    }

    /// <summary>
    /// Creates the part of the popup with the number of the new level and the mentor, the character who guides the player.
    /// </summary>
    /// <remarks>In a narrow popup, this part takes the whole width, and they are side by side. Otherwise, the mentor is below.</remarks>
    SceneObject BuildStage() => new("Stage", new Box(270) { AnchorMax = new(0, 1), AnchorMin = Vector2.Zero, Clips = true })
    {
        Kit.Picture("stage"),
        new Grid(246, 222) { Align = Anchor.Center },
        (star = new("Star", Box.Fill())
        {
            new SceneObject("Rays", new Box(380, 380)) { rays },
            new SceneObject("Twinkles", Box.Fill())
            {
                new ParticleGraphic
                {
                    Particles = new()
                    {
                        Sprite = Kit.Sprite("twinkle"), Loops = true, Burst = 14, Rate = 7, Lifetime = 1.6f, Speed = 110, Size = 26,
                        Colors = [Color.White, Color.Parse("#ffd454"), Color.Parse("#ff9dbb"), Color.Parse("#ff9dbb00")],
                    },
                },
            },
            new SceneObject("Picture", new Box(196, 196)) { Kit.Picture("level") },
            new SceneObject("Number", Box.At(0, -4, 110, 90)) { Kit.Caption(66), number },
        }),
        new SceneObject("Mentor", Box.Fill()) { mentor },
    };

    static SceneObject Group(string title, ListUI list) => new("Group", Box.Top())
    {
        new Column { Spacing = 4, Align = Anchor.Top },
        Kit.Paragraph(new(title), 24),
        new SceneObject("List", Box.Top()) { new Grid(122, 160) { FillsLines = true, Spacing = new(12, 8), Align = Anchor.Top }, list },
    };

    public override void Open(object? data)
    {
        base.Open(data);
        okButton.Interactable = isWaiting = true;
        levelup.SetText(true, "popup_levelup_title", Kit.Number(_player.level));
        number.SetText(false, Kit.Number(_player.level));
        _soundManager.Play("level-up", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: true, normalize: true);
        // The button appears slowly, because the events of the last level must be sent to the server first.
        okButton.SceneObject.Transform.LocalScale = new(0, 0, 1);
        App.Tweens.Scale(okButton.SceneObject, Vector3.One, _appController.appConfig.network_batch_agile_timeout + 0.1f, Ease.OutBack,
            onEnd: okButton.OkButtonAnimationCompleted);
        Celebrate();

        Show(buildings, buildingList, _scriptEngine.GetAvailableBuildingsInLevel(_player.level).Keys
            .Select(_appController.assetsData.GetBuilding).Where(rules => rules is { visibleInLevelup: true })!);
        Show(products, productList, _scriptEngine.GetUnlockProductsInLevel(_player.level).Select(name => new Product(name)));
        // The popup is smaller if the level unlocks nothing.
        content!.Box.Size = new(buildings.Active || products.Active ? 1200 : 700, 0);
        content.Box.FitHeight = true;
        rewardList.data = [.. ReadRewards()];
        SetUserPrefsForNewBadges();
    }

    /// <summary>Gives the player the rewards for the new level if the popup is closed without a click on OK.</summary>
    /// <remarks>Otherwise the city would stay locked.</remarks>
    public override void Closed()
    {
        base.Closed();
        if (isWaiting)
            OkButton_clicked();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        okButton.Clicked += OkButton_clicked;
    }

    void Celebrate()
    {
        star.Transform.LocalScale = new(0, 0, 1);
        App.Tweens.Scale(star, Vector3.One, 0.7f, Ease.OutBack, delay: 0.2f);
        App.Tweens.Rotate(rays.SceneObject, 360, 20, Ease.Linear, loop: Loop.Restart);
        mentor.Data = MentorPopup.GetMentorCharacterSkeleton();
        mentor.State?.Set(0, "appearing", loop: false).MixDuration = 0;
        mentor.State?.Queue(0, "idle", loop: true);
    }

    static void Show(SceneObject group, ListUI list, IEnumerable<object> items)
    {
        list.data = [.. items];
        group.Active = list.data.Count > 0;
    }

    /// <summary>Returns the rewards for reaching the current level.</summary>
    /// <remarks>The game rules list them as rewards for completing the level before it.</remarks>
    static Requirements ReadRewards() =>
        AtLastLevel(() => _scriptEngine.GetVariable("@levelUpRewards", new("player")).AsMap is { } map ? new Requirements(map) : []);

    static T AtLastLevel<T>(Func<T> ask)
    {
        _player.level--;
        try
        {
            return ask();
        }
        finally
        {
            _player.level++;
        }
    }

    static void SetUserPrefsForNewBadges()
    {
        try
        {
            for (var mark = UserPrefs.prefKey.new_badge; mark <= UserPrefs.prefKey.new_badge_4; mark++)
                UserPrefs.SetInt(mark, 0);
            MenuData.instance.Refresh();
        }
        catch (Exception error)
        {
            Qeltlogger.LogError(error.Message);
        }
    }

    void OkButton_clicked()
    {
        App.Tweens.Stop(okButton.SceneObject); // Otherwise the end of the button's entrance animation would enable it again.
        okButton.Interactable = isWaiting = false;
        _trainingManager.LevelupController_OnAnimationCompleted();
        Rewards_Animation().LogFailure(this);
        Delay(Close, closeDelay);
    }

    /// <summary>
    /// Gives the player the rewards for the new level, and shows their icons flying to the counters for money, gems and other items.
    /// </summary>
    /// <remarks>Reports the new level to the game rules, which give the rewards and raise the player's level.</remarks>
    async Task Rewards_Animation()
    {
        foreach (var reward in SceneObject.GetAllInChildren<LevelupRewardItemRenderer>().ToList())
        {
            GUIAnimator.AchieveOneByOne(reward.reward!, reward.Transform.Position, 1.5f);
            reward.placeHolder!.SetVisible(false); // Its empty slot stays, so that the button beside the list does not jump.
        }
        _player.level--;
        _scriptEngine.FireEvent(new("player", _player, "OnLevelUp"));
        await JsScript.Player.levelUpAsync(_player.level);
    }
}
