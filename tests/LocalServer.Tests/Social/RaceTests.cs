/*
 * Plays races with the real game client against the local server, and compares what the game shows
 * with the server's record of the race. A test prepares the account and tribe at the server,
 * starts the game, lets time pass, and loads ships by clicking in the game's screens. Each test
 * ends by opening the chest, which needs a race that is over and a score high enough for a reward.
 * Time matters throughout: the state of the race follows from how long the test has waited.
 */
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Players;
using Pellorin.Protocol;
using Pellorin.Social;
using Pellorin.Trade;
using Pellorin.Ui;
using static Pellorin.Social.CoopManager;

namespace Pellorin.LocalServer;

/// <summary>Whole races of the tribes, from enrolment to the chest.</summary>
public sealed class RaceTests : LifeTest
{
    const int Minute = 60, Hour = 3600;

    /// <summary>
    /// Read only by During, and set only by the test that runs both with and without a line.
    /// </summary>
    bool isDeaf;

    static CoopManager Manager => CoopManager.instance!;

    static CoopShip Ship => ShipScreen.harbor!.coopShip;

    Race Race => Server.World.Race!;

    /// <summary>
    /// Searched again on each use, so its ship is the one assigned now, or null between two ships.
    /// </summary>
    RaceTribe Mine => Race.Tribes.Find(tribe => tribe.Members.Contains((int)Account.Id))!;

    /// <summary>Whatever the player did not hear live he finds out when the line is there again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMemberRacesWithHisTribe(bool withoutLine)
    {
        isDeaf = withoutLine;
        // The role must be set before the game starts, which then has to show a player without
        // authority over the tribe.
        Server.TribeOf((int)Account.Id)!.Members.Find(member => member.Id == Account.Id)!.TribeRole = (int)Tribe.TribeRole.MEMBER;
        StartGame();
        Assert.Equal((CoopState.NotEnrolled, false), (Manager.coopState, Player.iAmTribeAuthority));

        // During adds 40 seconds to each wait, so the three checks come roughly 12, 122 and 135
        // minutes after the start.
        During(11 * Minute);
        Assert.Equal(CoopState.WaitingForStart, Manager.coopState);
        During(110 * Minute);
        Assert.Equal((CoopState.DuringTheEvent, 5), (Manager.coopState, Manager.coop.data.TribesInvolved!.Count));
        During(12 * Minute);
        Assert.Equal(Mine.Ship!.Id, Ship.shipData?.Id);
        LoadOnce(0);
        Assert.Contains(Mine.Ship.LeaderBoard.TopPlayers, member => member.Id == Account.Id);
        During(4 * Hour); // his tribe has filled that one, and maybe the next
        // Both sides may be null here, if the tribe has filled a ship and not chosen another.
        Assert.Equal(Mine.Ship?.Id, Ship.shipData?.Id);
        Assert.True(Manager.coop.coopPoint > 0);
        // The rest of the race is calculated from the server's time, and the extra minute leads
        // past its end.
        During(Race.EndTime - Server.Now + Minute);
        OpenChest();
    }

    /// <summary>He has nobody else, so he does it all, and the game says no when somebody was faster.</summary>
    [Fact]
    public void AFounderFillsTwoShipsAlone()
    {
        FoundTribe();
        Manager.OpenProperView();
        Pass(1);
        Click("coop_event_enroll_button");
        Assert.Equal(CoopState.WaitingForStart, Manager.coopState);
        Wait(2 * Hour);
        Assert.Equal(CoopState.DuringTheEvent, Manager.coopState);

        var taken = Manager.coop.data.ShipProposals![0].Id;
        // Changes only the server's record, so the game still offers the ship, and the choice
        // below must leave the tribe without one.
        Race.Ships.Find(ship => ship.Id == taken)!.AssignedToTribeId = 2; // the game has not heard of it yet
        Choose(0);
        Assert.Null(Mine.Ship);
        Manager.SendPushNotificaitonToTribeMembers();
        Manager.SendPushNotificaitonToTribeMembers(); // too soon
        Pass(1);
        // Fails on two messages as well as on none, which shows that the second shout was not
        // sent.
        Assert.Single(Server.Messages.Last(Tribes.TopicOf(Server.TribeOf((int)Account.Id)!)), message => message.Message == "[COOP_SHOUTED]");
        for (var filled = 1; filled <= 2; filled++)
        {
            // Takes the first proposal that the game knows to be free, which passes over the ship
            // of tribe 2 and, in the second round, the one already filled.
            Choose(Manager.coop.data.ShipProposals!.FindIndex(ship => ship.AssignedToTribeId == 0));
            Pass(12);
            Assert.Equal((Trade.Ship.State.haveShipLoading, Mine.Ship!.Id), (Ship.GetCurrentState(), Ship.shipData!.Id));
            Fill();
            Assert.Null(Mine.Ship);
            Pass(3);
            Assert.InRange(CoopShipMovementManager.instance!.Ships.Count, 1, 2);
        }
        Assert.Equal(2, Race.Ships.Count(ship => ship.AssignedToTribeId == Mine.Id && ship.GainedScore > 0));
        Assert.Equal(Race.GetScore(Mine), Manager.coop.coopPoint);
        Wait(Race.EndTime - Server.Now + Minute);
        OpenChest();
    }

    [Fact]
    public void WhoWasAwayFindsTheShipAndThenTheChest()
    {
        // The race starts and a ship is chosen before the game is opened, so the game has to learn
        // everything at its start.
        Wait(2 * Hour + 11 * Minute);
        StartGame();
        Assert.Equal(Mine.Ship!.Id, Ship.shipData!.Id);
        Assert.Equal(Map.ShipElement.AnimationState.open, Manager.portalState);
        // Eleven hours later the race is over, and only a new start of the game can tell it so.
        Clock.Advance(TimeSpan.FromHours(11));
        StartGame();
        Assert.Null(Ship.shipData);
        OpenChest();
    }

    /// <summary>Hours pass in long steps.</summary>
    void Wait(int seconds) => Pass(seconds, frame: 30);

    /// <summary>Lets the time pass. If the line to the others is dead meanwhile, it comes back in the end.</summary>
    void During(int seconds)
    {
        // The line is cut before the time passes, so the game hears none of the live messages of
        // this period.
        Broker.IsDead = isDeaf;
        Wait(seconds);
        Broker.IsDead = false;
        // Runs in both cases, and gives the game time to catch up after the line is back.
        Pass(40, frame: 1);
    }

    /// <summary>A tribe of his own, full stores, and no warehouse limit to think of.</summary>
    void FoundTribe()
    {
        var id = (int)Account.Id;
        // He leaves his old tribe first, so that he is never a member of two.
        Server.TribeOf(id)!.Members.RemoveAll(member => member.Id == id);
        Server.World.Tribes.Add(new() { Id = 77, Name = "Alone", Description = "", Level = 1, Members = [] });
        Server.Join(Server.World.Tribes[^1], id, Tribe.TribeRole.CREATOR);
        foreach (var product in (Resource.Type[])[Resource.Type.carrot, Resource.Type.turnip, Resource.Type.leaves, Resource.Type.berry, Resource.Type.chicken])
            Account.Storage[(int)product] = 200;
        Account.Pearl = 2000;
        // Comes last, so that the game starts with the new tribe, goods and gems.
        StartGame();
    }

    /// <summary>
    /// The index counts the proposals in the list on the screen. The pauses let the view and then
    /// the question appear before they are clicked.
    /// </summary>
    void Choose(int index)
    {
        Manager.OpenProperView();
        Pass(1);
        App.Scenes.Find<CoopShipItemRenderer>()!.owner!.ItemClicked(index, dispatchChangeEvent: true);
        Pass(0.7);
        Click("yes_button");
        Pass(2);
    }

    void LoadOnce(int line)
    {
        CoopEventView.OpenShipScreen();
        Pass(12);
        // A single tap is enough if the goods are in stock; otherwise the popup offers them for
        // gems.
        Rows[line].SceneObject.GetInChildren<Button>()!.Click();
        Pass(1);
        if (App.Scenes.Find<Store.BuyRequirementsPopup>() != null)
            Click("consume_gem_button");
        Pass(8);
        Navigator.instance!.PopAll(quick: true);
        Pass(1);
    }

    /// <summary>
    /// Sorted by index, so that a line number means the same row each time.
    /// </summary>
    static List<CoopShipLoadItemRenderer> Rows => [.. App.Scenes.FindAll<CoopShipLoadItemRenderer>().OrderBy(row => row.index)];

    /// <summary>What he lacks he pays for: first in a popup, then with a second tap.</summary>
    void Fill()
    {
        CoopEventView.OpenShipScreen();
        Pass(1);
        // Taps the rows in turn, with three rows 0, 1, 2, 0 and so on, until the ship is gone. A
        // row whose tap only bought goods is loaded when its turn comes again.
        for (var tap = 0; Ship.shipData != null; tap++)
        {
            Assert.True(tap < 60, "The ship does not get full.");
            Rows[tap % Rows.Count].SceneObject.GetInChildren<Button>()!.Click();
            Pass(0.5);
            if (App.Scenes.Find<Store.BuyRequirementsPopup>() != null)
                Click("consume_gem_button");
        }
        Pass(8);
    }

    /// <summary>He takes the money, and has it in the next session, too.</summary>
    void OpenChest()
    {
        Assert.Equal(CoopState.CollectReward, Manager.coopState);
        // Remembered before the chest is opened, because collecting raises the money and resets
        // the points.
        var (money, score) = (Player.money, Manager.coop.coopPoint);
        Assert.True(Manager.GetChestObtained(score), $"There is no chest for {score}.");
        Navigator.instance!.PopAll(quick: true);
        Manager.OpenProperView();
        Pass(8);
        App.Scenes.Find<CoopRewardButtonItemRenderer>()!.owner!.ItemClicked(0, dispatchChangeEvent: true);
        Pass(3);
        Assert.True(Player.money > money);
        Assert.True(Manager.coopState is CoopState.NotEnrolled or CoopState.WaitingForStart);
        // The next race must be ahead by no more than two hours, that is 7200 seconds.
        Assert.InRange(Manager.GetRemainingTimeOfState(), 1, 2 * Hour);
        money = Player.money;
        StartGame();
        // After a restart the game shows what the server has stored, so the money must be there
        // and the old points gone.
        Assert.Equal((money, 0), (Player.money, Manager.coop.coopPoint));
    }
}
