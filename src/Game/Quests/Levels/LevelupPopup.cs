namespace Pellorin.Quests;

/// <summary>Celebrates a new level: what can be built and made now, and the presents, which come with the tap on OK.</summary>
public sealed class LevelupPopup : BasePopup
{
    /// <summary>Seconds in which the presents fly.</summary>
    const float closeDelay = 1;

    readonly TextLocalization levelup = new();
    readonly ListUI buildingList = new(LevelupBuildingItemRenderer.Build);
    readonly ListUI productList = new(LevelupProductItemRenderer.Build);
    readonly ListUI rewardList = new(LevelupRewardItemRenderer.Build);
    readonly Button okButton = new();
    SceneObject buildings = null!, products = null!;

    /// <summary>The level's presents are still to be taken.</summary>
    bool isWaiting;

    public static SceneObject Build()
    {
        var popup = new LevelupPopup();
        return PopupFrame.Build(popup, popup.levelup,
            PopupFrame.Scrolling(new("News", Box.Top()) // some levels bring more than a window holds
            {
                new Column { Spacing = 8, Align = Anchor.Top },
                (popup.buildings = Group("levelup_buildings", new(94, 94), popup.buildingList)),
                (popup.products = Group("levelup_products", new(76, 76), popup.productList)),
            }),
            new("Presents", Box.Top())
            {
                new Column(),
                new SceneObject("List", Box.Top()) { new Grid(150, 60) { Spacing = new(14), Align = Anchor.Top }, popup.rewardList },
            },
            PopupFrame.Buttons(Kit.Button("green", new("ok_button"), popup.okButton)));
    }

    static SceneObject Group(string title, Vector2 cell, ListUI list) => new("Group", Box.Top())
    {
        new Column { Spacing = 2, Align = Anchor.Top },
        Kit.Paragraph(new(title), 24),
        new SceneObject("List", Box.Top()) { new Grid(cell.X, cell.Y) { Spacing = new(12), Align = Anchor.Top }, list },
    };

    public override void Open(object? data)
    {
        base.Open(data);
        okButton.Interactable = isWaiting = true;
        levelup.SetText(true, "popup_levelup_title", Kit.Number(_player.level));
        _soundManager.Play("level-up", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: true, normalize: true);
        // the events of the last level are sent while the button grows
        okButton.SceneObject.Transform.LocalScale = new(0, 0, 1);
        App.Tweens.Scale(okButton.SceneObject, Vector3.One, _appController.appConfig.network_batch_agile_timeout + 0.1f, Ease.OutBack);

        Show(buildings, buildingList, _scriptEngine.GetAvailableBuildingsInLevel(_player.level).Keys
            .Select(_appController.assetsData.GetBuilding).Where(rules => rules is { visibleInLevelup: true })!);
        Show(products, productList, _scriptEngine.GetUnlockProductsInLevel(_player.level).Select(name => new Product(name)));
        rewardList.data = [.. ReadRewards()];
        SetUserPrefsForNewBadges();
    }

    /// <summary>Whatever closes it, the level is celebrated: until then the city stays locked.</summary>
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

    static void Show(SceneObject group, ListUI list, IEnumerable<object> items)
    {
        list.data = [.. items];
        group.Active = list.data.Count > 0;
    }

    /// <summary>The presents of a level are those for leaving the one below.</summary>
    static Requirements ReadRewards() => AtLastLevel(() => _scriptEngine.GetVariable("@levelUpRewards", new("player")).AsMap is { } map ? new Requirements(map) : []);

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
        okButton.Interactable = isWaiting = false;
        _trainingManager.LevelupController_OnAnimationCompleted();
        Rewards_Animation().LogFailure(this);
        Delay(Close, closeDelay);
    }

    /// <summary>The rules pay, and raise the level themselves.</summary>
    async Task Rewards_Animation()
    {
        foreach (var reward in SceneObject.GetAllInChildren<LevelupRewardItemRenderer>())
            GUIAnimator.AchieveOneByOne(reward.reward!, reward.Transform.Position, 1.5f);
        rewardList.Invalidate(true);
        _player.level--;
        _scriptEngine.FireEvent(new("player", _player, "OnLevelUp"));
        await JsScript.Player.levelUpAsync(_player.level);
    }
}
