namespace Pellorin.EndToEnd;

/// <summary>Tests what a new player experiences in the days after the first hour.</summary>
public sealed class FirstDaysTests : NewPlayerTest
{
    /// <summary>For each start of the game, whether a daily present was waiting.</summary>
    readonly List<bool> presents = [];

    protected override void CloseFirstPopups()
    {
        presents.Add(PopupManager.instance!.openPopups.Exists(popup => popup.type == PopupManager.PopupType.dailyReward));
        base.CloseFirstPopups();
    }

    [Fact]
    public void A_new_player_is_led_to_each_building_and_gets_something_each_day()
    {
        HashSet<string> heard = [];
        for (var i = 0; Find(MapElement.Type.tradeCenter).level == 0; i++)
        {
            Assert.True(i < 4000, $"The player is stuck at {Tutorial.currentStepKey}, level {Player.level}; {Describe()}");
            heard.Add(Tutorial.currentStepKey);
            if (!Act())
                Pass(1);
        }
        Assert.All(["bridge_dialog", "caravansary_dialog", "club_dialog", "invitation", "first_build_tradeCenter_dialog"],
            word => Assert.Contains(word, heard));
        Assert.All([MapElement.Type.bridge, MapElement.Type.tribeBuilding, MapElement.Type.caravansary, MapElement.Type.club],
            place => Assert.True(Find(place).level > 0, $"{place} is still locked."));
        var tiles = TileManager2.instance!;
        Assert.DoesNotContain(tiles.GetTiles(Find(MapElement.Type.ecosystem)),
            tile => $"{tiles.GetFloorTile(tile!.position.x, tile.position.z)?.mapElement?.type}".StartsWith("road"));

        var letters = Server.Accounts[0].Data.Inbox!.Count;
        for (var visit = 1; visit <= 9; visit++)
        {
            Clock.Advance(TimeSpan.FromHours(visit % 3 == 1 ? 12 : 6));
            StartGame();
        }
        Assert.Equal([false, false, false, true, false, false, true, false, false, true], presents);
        Assert.Equal(letters + 3, Server.Accounts[0].Data.Inbox!.Count);
    }

    /// <summary>The player passed the level of the trade center at a time when the tutorial did not mention it yet.</summary>
    [Theory]
    [InlineData("harbor_unlock", 0, "point_first_tradeCenter")]
    [InlineData("harbor_unlock", 1, "harbor_unlock")]
    public void A_player_who_has_missed_the_trade_center_is_led_back_to_it(string saved, int level, string step)
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (8, 1200, saved);
        Account.Supports.Find(thing => thing.Type == (int)MapElement.Type.tradeCenter)!.Level = level;
        StartGame(); // The restart also closes the mentor's first message.
        Pass(1);
        Assert.Equal(step, Tutorial.currentStepKey);
    }

    /// <summary>An older version of the game has saved the step.</summary>
    [Fact]
    public void The_tutorial_ends_for_a_player_whose_saved_step_no_longer_exists()
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (8, 1200, "task_open_harbor");
        StartGame();
        Pass(1);
        Assert.Equal(("finished", false), (Tutorial.currentStepKey, TrainingManager.IsLocked));
    }

    [Fact]
    public void The_finished_tutorial_does_not_run_again_for_a_bridge_that_was_never_unlocked()
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (15, 20_000, "finished");
        foreach (var place in Account.Supports.Concat(Account.Ports.Select(port => port.BaseData)))
            place.Level = place.Type == (int)MapElement.Type.bridge ? 0 : Math.Max(1, place.Level);
        StartGame();
        Pass(30);
        Assert.Equal("finished", Tutorial.currentStepKey);
        Assert.DoesNotContain(Server.Accounts[0].Events, told => told.Type == "OnTrainingProceed");
    }

    /// <summary>Otherwise, the page of the tribe hall would cover the tutorial's arrow.</summary>
    [Fact]
    public void The_tribe_hall_stays_closed_while_the_tutorial_points_at_another_building()
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (5, 400, "point_first_caravansary");
        StartGame();
        Pass(2);
        Assert.Equal((1, true), (Find(MapElement.Type.tribeBuilding).level, TrainingManager.IsLocked));
        TapAt(Find(MapElement.Type.tribeBuilding));
        Assert.False(Navigator.instance!.IsAnyScreenOpen());
    }

    /// <summary>The harvest of the first field already completes the level.</summary>
    [Fact]
    public void Reaching_a_new_level_ends_a_harvest_drag()
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (8, 1200, "harbor_unlock");
        Account.Supports.Find(thing => thing.Type == (int)MapElement.Type.tradeCenter)!.Level = 1;
        StartGame();
        Player.xp = Player.maxXp - 1;
        var fields = SceneManager.instance!.mapElements.GetAll<Factory2>(MapElement.Type.plantProducer);
        Tap(fields[0]);
        Work(fields[0]);
        Assert.Equal((1, false), (SentEvents.Count(told => told.StartsWith("OnCollect ")), CameraPan.instance!.lockForProductDrag));
        Pass(3);
        Assert.Equal((9, true), (Player.level, PopupManager.instance!.openPopups.Exists(popup => popup is LevelupPopup)));
    }

    /// <summary>The tutorial has already introduced the building. The player may need days to save enough money for it.</summary>
    [Theory]
    [InlineData(5, MapElement.Type.club)]
    [InlineData(7, MapElement.Type.tradeCenter)]
    [InlineData(12, MapElement.Type.harbor)]
    public void An_expensive_building_in_the_tutorial_does_not_delay_the_next_level(int level, MapElement.Type place)
    {
        (Account.Level, Account.TutorStep) = (level, $"point_first_{place}");
        StartGame();
        while (TrainingManager.IsLocked)
            Act(); // Follows the tutorial's arrow to the building.
        Navigator.instance!.PopAll(quick: true);
        Player.xp = Player.maxXp;
        Pass(4);
        Assert.Equal((level + 1, 0), (Player.level, Find(place).level));
    }

    /// <summary>The player may not want to do the task, or may have spent the money for it.</summary>
    [Fact]
    public void An_open_task_of_the_tutorial_does_not_delay_the_next_level()
    {
        var (level, before) = (1, "");
        foreach (var step in Tutorial.trainingData.traningSteps)
        {
            if (step is { type: TrainingStep.Types.task, isPrimary: true })
            {
                (Player.level, Player.xp) = (level, 0);
                Tutorial.GoToNextStep(before);
                Assert.Equal(step.key, Tutorial.currentStepKey);
                Player.xp = Player.maxXp;
                Pass(2);
                if (Tutorial.currentStepKey == "select_name")
                {
                    Tutorial.GoToNextStep("select_name"); // Only the name of the city comes before the new level.
                    Pass(2);
                }
                Assert.True(Player.level > level, $"Level {level + 1} waits for {Tutorial.currentStepKey}.");
                PopupManager.instance!.RemoveAll();
                Pass(2);
            }
            if (step.key.EndsWith("_unlock"))
                level = step.maxLevel;
            before = step.key;
        }
    }

    static Building Find(MapElement.Type type) => (Building)SceneManager.instance!.mapElements.GetAll(type)[0];
}
