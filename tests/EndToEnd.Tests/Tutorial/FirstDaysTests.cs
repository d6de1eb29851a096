namespace Pellorin.EndToEnd;

/// <summary>What a new player finds after his first hour.</summary>
public sealed class FirstDaysTests : Newcomer
{
    /// <summary>Whether there was one, for each time that he came.</summary>
    readonly List<bool> presents = [];

    protected override void TakePresents()
    {
        presents.Add(PopupManager.instance!.openPopups.Exists(popup => popup.type == PopupManager.PopupType.dailyReward));
        base.TakePresents();
    }

    [Fact]
    public void HeIsLedToEachPlaceAndThenFindsSomethingNewEachDay()
    {
        HashSet<string> heard = [];
        for (var i = 0; Find(MapElement.Type.tradeCenter).level == 0; i++)
        {
            Assert.True(i < 4000, $"He is at {Tutorial.currentStepKey}, level {Player.level}; {Describe()}");
            heard.Add(Tutorial.currentStepKey);
            if (!Act())
                Pass(1);
        }
        Assert.All(["bridge_dialog", "caravansary_dialog", "club_dialog", "first_build_tradeCenter_dialog"], word => Assert.Contains(word, heard));
        Assert.All([MapElement.Type.bridge, MapElement.Type.tribeBuilding, MapElement.Type.caravansary, MapElement.Type.club],
            place => Assert.True(Find(place).level > 0, $"{place} still sleeps."));
        var tiles = TileManager2.instance!;
        Assert.DoesNotContain(tiles.GetTiles(Find(MapElement.Type.ecosystem)),
            tile => $"{tiles.GetFloorTile(tile!.position.x, tile.position.z)?.mapElement?.type}".StartsWith("road"));

        var letters = Server.Accounts[0].Data.Inbox!.Count;
        for (var visit = 1; visit <= 9; visit++)
        {
            Clock.Advance(TimeSpan.FromHours(visit % 3 == 1 ? 12 : 6));
            StartGame();
        }
        Assert.Equal([false, true, false, false, true, false, false, true, false, false], presents);
        Assert.Equal(letters + 3, Server.Accounts[0].Data.Inbox!.Count);
    }

    /// <summary>He has come past the trade center at a time when nobody spoke of it.</summary>
    [Theory]
    [InlineData("harbor_unlock", 0, "point_first_tradeCenter")]
    [InlineData("harbor_unlock", 1, "harbor_unlock")]
    [InlineData("task_open_harbor", 0, "point_first_tradeCenter")] // an older version's step
    public void WhoWaitsForTheHarborIsLedBackToWhatHeHasMissed(string saved, int level, string step)
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (8, 1200, saved);
        Account.Supports.Find(thing => thing.Type == (int)MapElement.Type.tradeCenter)!.Level = level;
        StartGame(); // which closes what Mira has said
        Pass(1);
        Assert.Equal(step, Tutorial.currentStepKey);
    }

    [Fact]
    public void WhoAsksTheMentorAgainSeesThePlaceThatSheMeans()
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (5, 400, "task_open_caravansary");
        StartGame();
        Pass(12); // only her head is left
        Assert.False(IsSeen());
        Click("mentor-head");
        Pass(2);
        Assert.True(IsSeen());

        static bool IsSeen() => OnScreen(Find(MapElement.Type.caravansary).Transform.Position) is { X: > 0 and < 1280, Y: > 0 and < 720 };
    }

    /// <summary>The first field brings the experience for it.</summary>
    [Fact]
    public void ANewLevelEndsNoSweep()
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (8, 1200, "harbor_unlock");
        Account.Supports.Find(thing => thing.Type == (int)MapElement.Type.tradeCenter)!.Level = 1;
        StartGame();
        Player.xp = Player.maxXp - 1;
        var fields = SceneManager.instance!.mapElements.GetAll<Factory2>(MapElement.Type.plantProducer);
        Tap(fields[0]);
        Work(fields[0]);
        Assert.Equal(fields.Count, Told.Count(told => told.StartsWith("OnCollect ")));
        Pass(3);
        Assert.Equal((9, true), (Player.level, PopupManager.instance!.openPopups.Exists(popup => popup is LevelupPopup)));
    }

    /// <summary>He has heard of it, and may have to save for days.</summary>
    [Theory]
    [InlineData(5, MapElement.Type.club)]
    [InlineData(7, MapElement.Type.tradeCenter)]
    [InlineData(12, MapElement.Type.harbor)]
    public void NoLevelWaitsForAPlaceThatCostsMuch(int level, MapElement.Type place)
    {
        (Account.Level, Account.TutorStep) = (level, $"point_first_{place}");
        StartGame();
        while (TrainingManager.IsLocked)
            Act(); // follows the arrow there
        Navigator.instance!.PopAll(quick: true);
        Player.xp = Player.maxXp;
        Pass(4);
        Assert.Equal((level + 1, 0), (Player.level, Find(place).level));
    }

    /// <summary>He may not want what she asks for, or have spent all on something else.</summary>
    [Fact]
    public void NoLevelWaitsForATask()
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
