/*
 * Checks the player's values, events and script variables without a server. The constructor adds a
 * handler to each event under test, and the handlers write one line per event into the shared
 * list. Most tests initialize the player with NewData, make a change and compare the list or the
 * values. Because Init raises events itself, a test that looks at a single change must clear the
 * list after Init.
 */
using static Pellorin.Players.Player.ResourceUpdateEvent;

namespace Pellorin.Players;

public class PlayerTests : PlayerTest
{
    /// <summary>
    /// The events that the player has raised, with the old and the new value. The number in parentheses is the player's value at the time
    /// of the event.
    /// </summary>
    readonly List<string> heard = [];

    /// <summary>
    /// The handlers are added before any test calls Init, so the events of the initialization are
    /// recorded, too.
    /// </summary>
    public PlayerTests()
    {
        Player.ResourceChange += (player, args) => Hear(args.type.ToString(), args, player.GetResourceCount(args.type));
        Player.XpChange += (player, args) => Hear("xp", args, player.xp);
        Player.LevelUp += (player, args) => Hear("level", args, player.level);
        Player.RankChange += (player, args) => Hear("rank", args, player.rank);
        Player.OnLikeChanged += (player, args) => Hear("likes", args, player.likesReceivedTotal);
        Player.OnPlayerNameChange += () => heard.Add("name " + Player.playerName);
        Player.LoadComplete += (_, _) => heard.Add("loaded");
        Player.ResourceGUIUpdate += (_, args) => heard.Add("show items " + args.hasAnimation);
        Player.MoneyGUIUpdate += (_, args) => heard.Add("show money " + args.hasAnimation);
        Player.GemGUIUpdate += (_, args) => heard.Add("show gems " + args.hasAnimation);
        Player.XpGUIUpdate += (_, args) => heard.Add("show xp " + args.hasAnimation);
        Player.PopulationGUIUpdate += (_, args) => heard.Add("show population " + args.hasAnimation);
        Player.OnBuildingButtonUpdate += () => heard.Add("show buildings");
    }

    /// <summary>
    /// The present value tells whether an event comes before or after the change. "money 100&gt;110
    /// (100)" is raised while the player still has 100, but "gem 3&gt;8 (8)" after the new value is
    /// stored. A handler should therefore use the arguments and not read the player.
    /// </summary>
    void Hear(string what, PlayerEvent.PlayerChangesArgs args, int present) =>
        heard.Add($"{what} {args.oldValue}>{args.newValue} ({present})");

    [Fact]
    public void Init_applies_the_loaded_data_and_raises_its_events()
    {
        // Before Init, gems and money are -1 and not 0, while an item count is already 0.
        Assert.Equal((-1, -1, 0), (Player.pearl, Player.money, Player.GetResourceCount(Resource.Type.carrot)));
        // The rules set the limit of level 1 to 100, so exactly 100 points already raise the level
        // during Init.
        var data = NewData();
        (data.Xp, data.LastSequenceNumber) = (100, 44);
        Assert.True(Player.Init(data));

        // The order is part of the check. Each stored item type is first reported with 0, then the
        // loaded carrots, and "loaded" comes last. Money and gems raise no event of their own
        // here.
        Assert.Equal([
            "name Rovi", "xp 0>100 (100)", "level 1>2 (1)", "rank 0>9 (9)", "likes 0>2 (0)",
            .. Player.storage.allKeis.Select(type => $"{type} 0>0 (0)"), "carrot 0>10 (10)", "loaded",
        ], heard);
        // One item type of each family. The storage counts products first, then building materials, and then tokens.
        Resource.Type[] families = [Resource.Type.none, Resource.Type.gem, Resource.Type.wheatReq, Resource.Type.caravansaryBoostHours,
            Resource.Type.axe, Resource.Type.sickle, Resource.Type.carrot, Resource.Type.rank1RewardToken];
        // Intersect keeps the order of the storage, not that of the families, so this also checks
        // the sorting. The four missing types are not stored.
        Assert.Equal([Resource.Type.carrot, Resource.Type.caravansaryBoostHours, Resource.Type.axe, Resource.Type.rank1RewardToken],
            Player.storage.allKeis.Intersect(families));
        Assert.Equal([MapElement.Type.none, MapElement.Type.mill, MapElement.Type.cow, MapElement.Type.club], Player.buildingCount.allKeis);
        // The number 1 is the loaded setting "flag.rate", read through its property. Texts that
        // the data leaves out are empty, not null.
        Assert.Equal((7, 1, "", "", 44), (Player.id, Player.metadata.rateUsDone, Player.region, Player.currentEventName,
            PersistanceScript.Instance.LastSequenceNumber));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 2)]
    public void Init_returns_false_for_incomplete_data(bool isFilled, int count)
    {
        // The first case has a matching count of 0 but is not marked as filled. The second is
        // marked as filled, but announces 2 settings and contains none. Each fault alone must be
        // enough for a refusal.
        var data = NewData();
        data.SettingsData = new([], isFilled, count);
        Assert.False(Player.Init(data));
        Assert.DoesNotContain("loaded", heard);
    }

    /// <summary>
    /// Each row has a change and its events, joined by commas; an empty text means no event. The
    /// player starts with the values of NewData. Counts can go below zero: 3 - 5 = -2 gems. The
    /// storage does not count wheatReq, so its old value is the present 0 less the added 2. Setting
    /// xp to 250 raises only one level, although level 2 ends at 200. Setting the same name again
    /// raises an event, but the same xp does not. A money value of 99.9 is cut to 99. UpdateGUI and
    /// UpdateAppropriateGUI differ for xp.
    /// </summary>
    public static TheoryData<Action<Player>, string> Changes => new()
    {
        { player => player.AddPearl(0, Gift, ""), "" },
        { player => player.AddPearl(-5, OnCreateProductStarted, "soup"), "gem 3>-2 (-2)" },
        { player => player.AddMoney(10, NotSet, ""), "money 100>110 (100)" },
        { player => player.AddResource(new("money", 10), Gift, ""), "money 100>110 (100)" },
        { player => player.AddResource(new("carrot", 3), Gift, ""), "carrot 10>13 (13), carrot 10>13 (13)" },
        { player => player.AddResource(new("wheatReq", 2), Gift, ""), "wheatReq -2>0 (0)" },
        { player => player.AddResourceGainedWithGem(new("carrot", 3), BuyRequirements, ""), "carrot 10>13 (13)" },
        { player => player.RemoveResource(new("gem", 2), Donate, ""), "gem 3>1 (1)" },
        { player => player.RemoveResource(new("carrot", 20), Donate, ""), "carrot 10>-10 (-10), carrot 10>-10 (-10)" },
        { player => player.storage.Increase(Resource.Type.wheatReq, 2), "" },

        { player => player.xp = 3, "" },
        { player => player.xp = 99, "xp 3>99 (99)" },
        { player => player.xp = 250, "xp 3>250 (250), level 1>2 (1)" },
        { player => player.rank = 4, "rank 9>4 (4)" },
        { player => player.likesReceivedTotal = 5, "likes 2>5 (2)" },
        { player => player.playerName = "Rovi", "name Rovi" },

        { player => player.setVariable("pearl", new(8)), "gem 3>8 (8)" },
        { player => player.setVariable("money", new(99.9)), "money 100>99 (100)" },
        { player => player.setVariable("storage.carrot", new(4)), "carrot 10>4 (4)" },
        { player => player.setVariable("xp", new(4)), "xp 3>4 (4)" },

        { player => player.UpdateGUI(Resource.Type.money), "show money True" },
        { player => player.UpdateGUI(Resource.Type.gem), "show gems True" },
        { player => player.UpdateGUI(Resource.Type.xp), "show items True" },
        { player => player.UpdateAppropriateGUI(Resource.Type.gem, false), "show gems False" },
        { player => player.UpdateAppropriateGUI(Resource.Type.money, true), "show money True" },
        { player => player.UpdateAppropriateGUI(Resource.Type.xp, true), "show xp True" },
        { player => player.UpdateAppropriateGUI(Resource.Type.population, true), "show population True" },
        { player => player.UpdateAppropriateGUI(Resource.Type.carrot, true), "show items True" },
        { player => player.UpdateAppropriateGUI(Resource.Type.likeRewardToken, true), "show buildings" },
    };

    [Theory, MemberData(nameof(Changes))]
    public void Each_change_of_the_player_raises_the_matching_events(Action<Player> change, string told)
    {
        Player.Init(NewData());
        // Removes the events of Init, so that only those of the change are compared.
        heard.Clear();
        change(Player);
        Assert.Equal(told, string.Join(", ", heard));
    }

    /// <summary>The rules set the reason once, before all changes that it applies to.</summary>
    [Theory]
    [InlineData("orderfulfilled", "Increasing Gem by '5', for 'OrderFulfilled', 'ship'")]
    [InlineData("because", "Increasing Gem by '5', for 'Unknown', 'ship'")]
    public void Changes_by_the_rules_are_logged_with_their_reason(string reason, string logged)
    {
        Player.Init(NewData());
        // The reason is matched without regard to case, and a word that matches none becomes
        // Unknown. The reason and the notes must be set before the gems, because the log entry is
        // written when the gems change: 8 - 3 = 5.
        Player.setVariable("resourceUpdateReason", new(reason));
        Player.setVariable("resourceUpdateNotes", new("ship"));
        Player.setVariable("pearl", new(8));
        Assert.Contains("INFO | " + logged, LogLines());
        // An unknown reason adds an error to the log, but the change is still made and logged.
        Assert.Equal(reason == "because", LogLines().Contains("ERROR | Trying to update variable 'pearl', but 'reasonEvent' is Unknown."));
    }

    /// <summary>The server's rules and script program use exactly these names.</summary>
    [Theory]
    [InlineData("currentLeague dailyRewardIteration dailyRewardLastCollected leaguePoints leagueReachPoint level likesReceivedSinceLastLoad")]
    [InlineData("likesReceivedTotal money pearl point population promotionGroup rank removedExtension storageMaxCapacity xp")]
    [InlineData("countryCode currentEventName playerName resourceUpdateNotes storage.carrot buildingCount.mill metadata.any.key")]
    [InlineData("id region maxXp minXp storageCurrentCapacity", false)]
    public void Rules_can_read_and_write_the_players_variables_by_name(string names, bool canBeWritten = true)
    {
        Player.Init(NewData());
        foreach (var name in names.Split(' '))
        {
            // The exception is caught because a read-only variable may refuse the write by
            // throwing or just ignore it. Either way, the variable must still be readable
            // afterwards.
            var error = Xunit.Record.Exception(() => Player.setVariable(name, new(41)));
            Assert.True(error == null || !canBeWritten, name);
            Assert.True(Player.getVariable(name).HasValue, name);
            // None of the read-only variables has the value 41 by itself, so finding 41 means that
            // the write took effect.
            Assert.Equal(canBeWritten, Player.getVariable(name).AsString == "41");
        }
    }

    [Theory]
    [InlineData("Rovi", Tribe.TribeRole.ELDER, true)]
    [InlineData("Rovi", Tribe.TribeRole.CREATOR, true)]
    [InlineData("Rovi", Tribe.TribeRole.MEMBER, false)]
    [InlineData("Bina", Tribe.TribeRole.ELDER, false)]
    [InlineData(null, Tribe.TribeRole.NONE, false)]
    public void Only_elders_and_creators_have_authority_in_the_tribe(string? member, Tribe.TribeRole role, bool may)
    {
        // Without this frame, the work that a loading state starts would resume on the test runner, which would wait for it forever.
        App.Frame();
        Player.Init(NewData());
        Assert.Equal((false, false, true), (Player.hasTribe, Player.iAmTribeAuthority, Player.IsEligableToSendRequesetTribeMember(5)));
        AppController.instance!.ChangeState(AppController.LoadingStates.loaderKilled);
        // Without a member the list itself is null, not empty, and the player still counts as
        // having a tribe. Authority needs a member with the player's own name, so Bina's role as
        // an elder does not help Rovi.
        Player.tribe!.tribeData = new() { Id = 5, Members = member == null ? null! : [new() { Name = member, TribeRole = (int)role }] };
        Assert.Equal((true, may), (Player.hasTribe, Player.iAmTribeAuthority));
        // Being in tribe 5 rules out a request to tribe 5 only; tribe 6 can still be asked.
        Assert.Equal((true, false, true),
            (Player.IsItMyTribe(5), Player.IsEligableToSendRequesetTribeMember(5), Player.IsEligableToSendRequesetTribeMember(6)));
    }

    [Fact]
    public void Only_goods_take_up_space_in_the_warehouse()
    {
        Player.Init(NewData());
        Player.storage.Increase(Resource.Type.likeRewardToken, 3);
        Player.storage.Increase(Resource.Type.caravansaryBoostHours, 2);
        // The 10 loaded carrots and the 2 units of caravansaryBoostHours count, but the 3 tokens
        // do not.
        Assert.Equal(12, Player.storageCurrentCapacity);
        Assert.Throws<KeyNotFoundException>(() => Player.getVariable("storage.wheatReq"));
        // Add is only for a type that has no entry yet, and carrot already has one. Increase
        // changes an existing count.
        Assert.Throws<ArgumentException>(() => Player.storage.Add(Resource.Type.carrot, 1));
    }

    [Fact]
    public void Buildings_are_counted_by_type_and_by_group()
    {
        Player.Init(NewData());
        var (bank, changes) = (Player.buildingCount, 0);
        bank.CountChanged += (_, _) => changes++;
        bank.Increase(MapElement.Type.mill, 2);
        bank.Increase(MapElement.Type.cow, 3);
        bank.Reduce(MapElement.Type.cow, 1);
        bank.Increase(MapElement.Type.club, 1);
        // Group 1 has 2 mills and 3 - 1 = 2 cows, which makes 4. With the club, the sum is 5. Each
        // of the four calls has raised one event.
        Assert.Equal((4, 1, 5, 4), (bank.CountGroup(MapElement.Type.cow), bank.CountGroup(MapElement.Type.club), bank.sum, changes));

        Assert.Throws<KeyNotFoundException>(() => bank.Increase(MapElement.Type.bridge, 1));
        Assert.Throws<KeyNotFoundException>(() => Player.getVariable("buildingCount.bridge"));
        // Unlike Increase, writing the variable creates the missing entry. The failed Increase
        // raised no event, so this write makes the fifth.
        Player.setVariable("buildingCount.bridge", new(1));
        Assert.True(bank.Contains(MapElement.Type.bridge));
        Assert.Equal(5, changes);
    }
}
