namespace Pellorin.EndToEnd;

/// <summary>New levels in the running game.</summary>
public sealed class LevelUpTests : LifeTest
{
    [Fact]
    public void TwoLevelsAtOnceComeOneAfterTheOtherAndPayOnce()
    {
        var (level, money) = (Player.level, Player.money);
        var presents = Enumerable.Range(level, 2).Sum(passed => RewardOf(passed));
        var enough = MaxXpOf(level + 1);

        Player.xp = enough;
        Player.xp = enough + 1; // told again, before the level has risen

        for (var next = level + 1; next <= level + 2; next++)
        {
            Pass(2);
            Assert.Equal(next, Player.level);
            var popup = Assert.IsType<LevelupPopup>(Assert.Single(PopupManager.instance!.openPopups));
            var ok = popup.SceneObject.GetAllInChildren<Button>().Single(button => button.SceneObject.Name == "Button");
            ok.Click();
            ok.Click();
            Pass(2);
        }
        Pass(3);
        Assert.Empty(PopupManager.instance!.openPopups);
        Assert.Equal((level + 2, money + presents), (Player.level, Player.money));
    }

    [Fact]
    public void TheHouseThatBringsTheLevelOpensAndBothSidesPayOnce()
    {
        var house = Build(MapElement.Type.rabbit);
        Pass(house.constructionRemainingTime + 1, 0.25);
        Assert.Equal(Building.State.opening, house.state);
        Account.Xp = Player.xp = Player.maxXp - 1;
        var (level, money) = (Player.level, Player.money);

        Tap(house);
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Pass(1);
        Assert.IsType<LevelupPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Click("ok_button");
        Pass(30);

        Assert.Equal((Building.State.normal, 1), (house.state, house.level));
        Assert.Equal((level + 1, money + RewardOf(level)), (Player.level, Player.money));
        Assert.Equal((Player.level, Player.money, Player.xp), (Account.Level, Account.Money, Account.Xp));
    }

    [Fact]
    public void WhatWasWonHasArrivedBeforeTheNewLevelIsShown()
    {
        GUIAnimator.Reward(Resource.Type.brick, 2, default, 1, 0.5f);
        Player.xp = Player.maxXp;
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Assert.Null(App.Scenes.Find<RewardItem>());
    }

    [Fact]
    public void WhatIsSaidOnceIsSaidAfterTheLevel()
    {
        GUIAnimator.AchieveOneByOne(Resource.Type.carrot, 4, default, 1.5f);
        Player.xp = Player.maxXp;
        GUIUtils.ShowStorageOverFlowAlert();
        Pass(5);
        Assert.IsType<LevelupPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Click("ok_button");
        Pass(2);
        Assert.IsType<SimpleMentorPopup>(Assert.Single(PopupManager.instance.openPopups));
    }

    /// <summary>It would stick to the screen: until the level is celebrated nobody hears that the finger lets go.</summary>
    [Theory]
    [InlineData(MapElement.Type.plantProducer)]
    [InlineData(MapElement.Type.ecosystem)]
    public void NothingIsTakenUpWhileALevelBegins(MapElement.Type kind)
    {
        Tap(SceneManager.instance!.mapElements.GetAll(kind)[0]);
        PopupManager.instance!.RemoveAll(); // who opens his first laboratory is told how it works
        Pass(1);
        Player.xp = Player.maxXp;
        Pass(0.1);
        var row = App.Scenes.FindAll<BaseItemRenderer>().First(row => row is FactoryAvailabledSingleItemRenderer or FactoryAvailabledQueueItemRenderer);
        Touch(row.SceneObject.Box.WorldRectangle.Middle);
        Assert.Empty(App.Scenes.FindAll<BaseProductDraggable>());
        Assert.False(CameraPan.instance!.lockForProductDrag);
    }

    /// <summary>The back key closes it, too.</summary>
    [Fact]
    public void ALevelIsPaidAndTheCityFreeWhateverClosesThePopup()
    {
        var (level, money) = (Player.level, Player.money);
        Player.xp = Player.maxXp;
        Pass(2);
        PopupManager.instance!.RemoveLast();
        Pass(4);
        Assert.Equal((level + 1, money + RewardOf(level), false), (Player.level, Player.money, InputManager.disableForTutorial));
        Assert.Equal(Kit.Number(level + 1), Shown<LevelIndicator>());
    }

    /// <summary>A card there tells where an item comes from, but does not lead away.</summary>
    [Fact]
    public void WhatALevelBringsIsExplained()
    {
        Player.level = 2;
        PopupManager.instance!.Add(PopupManager.PopupType.levelup);
        Pass(2);
        Click(App.Scenes.FindAll<LevelupProductItemRenderer>().First(row => row.product != null).SceneObject);
        var card = Assert.IsType<ResourceTooltip>(ToolTipManager.instance!.toolTip);
        card.OnBuildingClicked();
        card.ViewBuildingInMap();
        Pass(1);
        Assert.IsType<LevelupPopup>(Assert.Single(PopupManager.instance.openPopups));
        Assert.False(Navigator.instance!.IsAnyScreenOpen());
        card.RemoveMe();
        Pass(0.5);
        Click(App.Scenes.FindAll<LevelupBuildingItemRenderer>().First(row => row is { dataInfo: not null, newBadge: not null }).SceneObject);
        Assert.IsType<BuildingTooltip>(ToolTipManager.instance.toolTip);
    }

    /// <summary>Some levels bring nothing new, and after the last there is none.</summary>
    [Theory]
    [InlineData(12, 2)]
    [InlineData(58, 0)]
    [InlineData(60, null)]
    public void TheStarTellsOfTheNextLevel(int level, int? lists)
    {
        (Account.Level, Account.Xp) = (level, MaxXpOf(level - 1) + 1);
        StartGame();
        Click(App.Scenes.Find<LevelIndicator>()!.SceneObject);
        Assert.Equal(lists, App.Scenes.Find<NextLevelInfoPopup>()?.SceneObject.GetAllInChildren<ListUI>().Count(list => list.IsActive));
    }

    static int RewardOf(int level) => AtLevel(level, () =>
        new Requirements(Scripting.ScriptEngine.instance!.GetVariable("@levelUpRewards", new("player")).AsMap!)
            .Where(reward => reward.name == "money").Sum(reward => reward.count));

    static int MaxXpOf(int level) => AtLevel(level, () => Player.maxXp);

    static int AtLevel(int level, Func<int> ask)
    {
        var now = Player.level;
        Player.level = level;
        var answer = ask();
        Player.level = now;
        return answer;
    }
}
