/*
 * Sends the events of a building player to the local server and checks the account that the next
 * login returns. A test signs up, queues events with Create or Do, moves the clock with Pass and
 * logs in again with the salt from the signup. The login also delivers events that are still
 * waiting. New buildings have negative ids until then, and expected stocks are given as
 * differences from the account at the signup.
 */
namespace Pellorin.LocalServer;

/// <summary>Tests that the account on the server follows everything that the player builds.</summary>
public sealed class ConstructionTests : ServerTest
{
    const int Normal = (int)Building.State.normal, UnderConstruction = (int)Building.State.underConstruction,
        Opening = (int)Building.State.opening;

    [Fact]
    public async Task A_house_can_be_built_opened_moved_rotated_and_upgraded()
    {
        var first = await Post<LoadData>("player/signup");
        Create("smallHut");
        // Sent now, so that the server knows of the construction before the clock moves on.
        await SendEvents();
        Pass(5);
        Do("OnCreateFinished", ("buildingId", -1), ("gems", 3));
        Do("OnOpen", ("buildingId", -1));
        Do("OnMove", ("buildingId", -1), ("x", 71), ("y", 46));
        Do("OnUpdateVariation", ("buildingId", -1), ("variation", 31));
        Do("OnUpgrade", ("buildingId", -1), ("gems", 0));
        // The upgrade takes 60 seconds from this moment, not from the login 20 seconds later that
        // delivers the event.
        var upgradedAt = Server.Now;
        Pass(20);

        var later = await LogIn(first.Salt);

        var hut = later.Residents[^1];
        Assert.Equal(((int)MapElement.Type.smallHut, 71, 46, 31, 2), (hut.Type, hut.X, hut.Y, hut.Variant, hut.Level));
        Assert.Equal((first.Residents.Count + 1, UnderConstruction, upgradedAt + 60), (later.Residents.Count, hut.Status, hut.FinishTime));
        Assert.Equal((first.Money - 80 - 120, first.Pearl - 3, first.Xp + 4), (later.Money, later.Pearl, later.Xp));
        Assert.Equal(Count(first, "brick") - 1, Count(later, "brick"));

        // With the 20 seconds from before, this reaches the finish time exactly. The building then
        // waits to be opened and is not yet normal.
        Pass(40);
        Assert.Equal(Opening, (await LogIn(first.Salt)).Residents[^1].Status);
    }

    [Fact]
    public async Task New_buildings_get_permanent_ids_with_the_next_login()
    {
        var first = await Post<LoadData>("player/signup");
        Create("plantProducer", id: -1);
        Create("sense", id: -2);
        await SendEvents();
        Do("OnOpen", ("buildingId", -2)); // This event is sent only with the login.

        var later = await LogIn(first.Salt);

        // New factories stand at the end of the list in the order of their creation. The
        // laboratory was opened under its temporary id -2 after the server had stored it, so that
        // id must still be understood.
        var (field, laboratory) = (later.Factories[^2], later.Factories[^1]);
        Assert.Equal((UnderConstruction, Normal), (field.BaseData.Status, laboratory.BaseData.Status));
        Assert.Equal((2, 3), (laboratory.ProductLine.Count, laboratory.StorageLine.Count));
        var ids = later.AllElements.Select(thing => thing.Id).ToList();
        var places = later.Factories.SelectMany(factory => factory.ProductLine.Concat(factory.StorageLine))
            .Select(place => place.Id).ToList();
        // The counts agree only if the ids are all positive and all different.
        Assert.Equal((ids.Count, places.Count), (ids.Distinct().Count(id => id > 0), places.Distinct().Count(id => id > 0)));
    }

    /// <summary>The game reports the removal of the extension, but may be closed before it can do so.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Bought_land_is_no_longer_an_extension_after_it_was_opened(bool isTold)
    {
        var first = await Post<LoadData>("player/signup");
        var land = first.Obstacles.Find(land => land.Type == (int)MapElement.Type.extension)!.Id;
        Do("OnUpgrade", ("buildingId", land), ("gems", 0));
        Pass(30);
        Assert.Equal(Opening, (await LogIn(first.Salt)).Find(land).Status);
        Do("OnOpen", ("buildingId", land));
        // Without this event the login itself has to remove the opened land. With it, the land
        // must not be removed or paid for twice, so both cases expect the same account.
        if (isTold)
            Do("OnDestroy", ("buildingId", land));

        var later = await LogIn(first.Salt);

        Assert.Equal((first.Obstacles.Count - 1, first.Money - 150), (later.Obstacles.Count, later.Money));
        Assert.DoesNotContain(later.Obstacles, left => left.Id == land);
    }

    [Fact]
    public async Task An_event_that_fails_is_skipped()
    {
        var first = await Post<LoadData>("player/signup");
        Do("OnUpgrade", ("buildingId", 9999), ("gems", 0));
        Create("dragon");
        // This valid event stands behind two that fail, so its effect proves that the rest of the
        // queue is still handled.
        Do("OnDestroy", ("buildingId", first.Decorations[0].Id));

        Assert.Equal(first.Decorations.Count - 1, (await LogIn(first.Salt)).Decorations.Count);
    }

    /// <summary>The player has no bricks and buys them for gems. The event contains only the number of gems.</summary>
    [Fact]
    public async Task Stocks_do_not_fall_below_zero_and_experience_raises_the_level()
    {
        var first = await Post<LoadData>("player/signup");
        // The account is changed directly on the server to start without experience and without
        // items. Money and pearls stay as they were at the signup, so `first` still serves for
        // comparison.
        var account = Server.Accounts.Single();
        (account.Player.Xp, account.Player.Level, account.Player.Storage) = (0, 1, []);
        Create("palace", gems: 5);
        Do("OnOpen", ("buildingId", -1));

        var later = await LogIn(first.Salt);

        Assert.Equal((64, 2, 0), (later.Xp, later.Level, Count(later, "brick")));
        // Besides the price of 7000 and the 5 gems, the account gains 100 money and 2 pearls while
        // it rises to level 2.
        Assert.Equal((first.Money - 7000 + 100, first.Pearl - 5 + 2), (later.Money, later.Pearl));
    }

    /// <summary>
    /// A test that creates two buildings must give them different ids. Place and variation are
    /// fixed, so a later move or rotation shows up as a difference.
    /// </summary>
    void Create(string kind, int id = -1, int gems = 0) =>
        Do("OnCreateStarted", ("buildingId", id), ("building", kind), ("x", 70), ("y", 45), ("gems", gems), ("variation", 30));

    void Pass(int seconds) => Clock.Advance(TimeSpan.FromSeconds(seconds));

    /// <summary>
    /// An item that the player does not have is missing from the storage and counts as 0.
    /// </summary>
    static int Count(LoadData player, string item) => player.Storage.GetValueOrDefault((int)Resource.GetType(item));
}
