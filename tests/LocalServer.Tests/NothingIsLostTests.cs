/*
 * Plays a seeded random run of deeds and mishaps, then checks that a restart brings back the same
 * possessions and city. Each step of the theory draws one action from Deeds or Mishaps, and nearly
 * all further choices come from the same random field, so the order of draws shapes the whole run.
 * CloseAndComeBack serves both as a mishap in the middle and as the last step; it compares what
 * Possessions and City give before and after StartGame. Deeds that need a building get it from
 * Any, and the step passes without effect when that returns null.
 */
using System.Numerics;
using Pellorin.Buildings;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Map;
using Pellorin.Players;
using Pellorin.Social;
using Pellorin.Store;
using Pellorin.Ui;
using static Pellorin.Core.ServerMessageManager.MessageType;
using Platform = Pellorin.Map.Platform;

namespace Pellorin.LocalServer;

/// <summary>
/// A player who does anything at any time, while the line drops and game and server end at any moment. Whatever he has done
/// must be there again. The same seed does the same.
/// </summary>
public sealed class NothingIsLostTests : LifeTest
{
    const int Steps = 60;

    /// <summary>
    /// The theory replaces this generator with a seeded one before the first step. A new deed has
    /// to draw from this field too, or its seed would no longer repeat the run.
    /// </summary>
    Random random = new();

    /// <summary>What a player can do so far, one line each. Where there is nothing to do it to, nothing happens.</summary>
    Action[] Deeds =>
    [
        () => BuildAnything(),
        () => BuildAnything(),
        () => Any<Building>(house => house.state == Building.State.opening)?.Select(false),
        () => Any<Building>(house => house.state == Building.State.opening)?.Select(false),
        () => Any<Building>(house => house is { state: Building.State.normal, locked: false } && house.upgradeRequirements.enough)?.Upgrade(0),
        () => FinishForGems(Any<Building>(house => house.state == Building.State.underConstruction)),
        () => MoveAway(Any<Building>(house => house is { state: Building.State.normal, assetRules.movable: true, level: > 0 })),
        () => Mirror(Any<Building>(house => house is { state: Building.State.normal, assetRules.rotatable: true })),
        () => Any<Decorative>(thing => thing.state == Building.State.normal)?.DestroyBuilding(),
        SendGift,
        OpenLetter,
        FoundOrLeaveTribe,
        () => Pass(random.Next(1, 90), frame: 0.25),
    ];

    /// <summary>What goes wrong around him.</summary>
    Action[] Mishaps =>
    [
        () => IsOnline = !IsOnline,
        StartServer,
        CloseAndComeBack,
    ];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void WhateverHappensTheCityIsThereAgain(int seed)
    {
        random = new(seed);
        try
        {
            for (var step = 0; step < Steps; step++)
            {
                // One step in six on average is a mishap. Within the chosen list each entry is
                // equally likely, so the deeds that are listed twice come up twice as often as the
                // others.
                var deeds = random.Next(6) == 0 ? Mishaps : Deeds;
                deeds[random.Next(deeds.Length)]();
                Pass(0.1);
            }
            // Checks what was done since the last random restart, which would otherwise go unseen.
            CloseAndComeBack();
            // Keeps a run from passing because hardly anything happened: with 60 steps, Told must
            // hold at least 21 entries.
            Assert.True(Told.Count > Steps / 3, $"He has only done {Told.Count} things: {string.Join("\n", Told)}");
        }
        catch (Exception error)
        {
            throw new InvalidOperationException($"With seed {seed}: {error.Message}", error);
        }
    }

    /// <summary>Ends the game as it is, and holds what the next start brings against what there was.</summary>
    void CloseAndComeBack()
    {
        // The possessions become text at once, but the city keeps states and finish times. Both
        // cities are described after the start, so a site that is finished at 1000 and was noted
        // at 990 reads "opening" on both sides if the game is back at 1005.
        var (before, city) = (Possessions(), City());
        // An earlier mishap may have cut the line, and the new start should have one.
        IsOnline = true;
        StartGame();
        Assert.Equal(before, Possessions());
        Assert.Equal(Describe(city), Describe(City()));
    }

    /// <summary>
    /// Items are sorted and those with a count of 0 left out, so an item that was used up equals
    /// one that he never had.
    /// </summary>
    static string Possessions() => string.Join("\n",
        [$"money {Player.money}", $"gems {Player.pearl}", $"experience {Player.xp}", $"level {Player.level}",
        $"people {Player.population}", $"room {Player.storageMaxCapacity}",
        .. Player.storage.allKeis.Order().Select(item => (item, Count: Player.storage.Count(item))).Where(item => item.Count != 0)
            .Select(item => $"{item.item} {item.Count}")]);

    /// <summary>
    /// The list is filled at once, so it still shows the old city after the restart has replaced
    /// the map elements.
    /// </summary>
    static List<(string What, Building.State State, int FinishTime)> City() =>
    [
        .. SceneManager.instance!.mapElements.OfType<Building>().Where(thing => thing is not Platform && thing.state != Building.State.preview)
            .Select(thing => ($"{thing.type} at {thing.buildingData!.X}, {thing.buildingData.Y}, look {thing.variation}, level {thing.level}",
                thing.state, thing.buildingData.FinishTime)),
    ];

    /// <summary>As it is now: work whose time is over waits to be opened.</summary>
    static string Describe(List<(string What, Building.State State, int FinishTime)> city) => string.Join("\n", city
        .Select(thing => thing.What + ", " + (thing.State != Building.State.underConstruction ? thing.State.ToString()
            : thing.FinishTime <= Protocol.TimeManagerCore.UtcNowTimestamp ? "opening" : $"ready at {thing.FinishTime}"))
        .Order(StringComparer.Ordinal));

    /// <summary>
    /// Draws a random number only if something fits, so the state of the city also decides how the
    /// later draws fall.
    /// </summary>
    T? Any<T>(Func<T, bool> fits) where T : Building
    {
        var all = SceneManager.instance!.mapElements.OfType<T>().Where(thing => thing is not Platform && fits(thing)).ToList();
        return all.Count == 0 ? null : all[random.Next(all.Count)];
    }

    void BuildAnything()
    {
        var kinds = MenuData.instance.Values.SelectMany(category => category).Where(kind => kind.available && kind.constructionRequirements.enough
            && SceneManager.instance!.PlayerHasEnoughPopulationForBuildingConstruction(kind)).ToList();
        Build(kinds[random.Next(kinds.Count)].rules.type);
    }

    /// <summary>To a friend; whoever has none finds one.</summary>
    void SendGift()
    {
        // The player's own entry among the club's friends is skipped. Without another friend, and
        // only online, one of the first twenty people of the content is asked.
        var friends = SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends.FindAll(friend => friend.Id != Player.id);
        if (friends.Count > 0)
            new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.sendGift, friends[random.Next(friends.Count)]);
        else if (IsOnline)
            new FriendItemButtonListTooltipTrigger().Do(ListButtonData.Type.addFriend, new(0, Content.People.All[random.Next(20)].Name));
    }

    /// <summary>Takes what is in it.</summary>
    void OpenLetter()
    {
        // The search below goes through the rows on the screen, so the inbox has to be open and
        // drawn first. Of the fitting rows the first is taken, without a draw.
        Navigator.instance!.Push(Navigator.ScreenType.inbox);
        Pass(1);
        App.Scenes.FindAll<InboxItemRenderer>().FirstOrDefault(row => row.inboxMessageItem is { IsActive: true,
            messageType: MESSAGE_EVENT_GIFT or MESSAGE_EVENT_RESOURCE_PACKAGE })?.InboxItmButtonAction("");
        Navigator.instance.PopAll(quick: true);
    }

    /// <summary>
    /// Needs the line in both cases. The request is not awaited, so time passes at the end to let
    /// it proceed before the next deed.
    /// </summary>
    void FoundOrLeaveTribe()
    {
        if (!IsOnline)
            return;
        if (Player.hasTribe)
            Player.tribe!.Leave().LogFailure(this);
        else if (Player.money >= 3000)
            new TribeCreateView().RequestTribeCreation($"Tribe {random.Next()}", "", 0);
        Pass(1);
    }

    /// <summary>
    /// The gem is taken first, and only if that succeeds is the work finished. The building then
    /// waits in the opening state for one of the deeds that select it.
    /// </summary>
    static void FinishForGems(Building? site)
    {
        if (site != null && PurchaseManager.instance!.TryToConsumeGem(1, Player.ResourceUpdateEvent.ConstructionSkipWithGem, site.typeString))
            site.FinishCreate(1, setToOpening: true);
    }

    static void MoveAway(Building? house)
    {
        if (house == null)
            return;
        // Frees the tiles of the house before the search, so that its old place does not stand in
        // its own way; the last call occupies the new ones.
        TileManager2.instance!.ClearTiles(house);
        var place = TileManager2.instance.FindEmptySpot(house, house.Transform.Position + new Vector3(3, 0, 2));
        house.DispatchMoveEvent(new(place, isBegin: false, isEnd: true, []));
        TileManager2.instance.PlaceByTransformPosition(house);
    }

    static void Mirror(Building? house)
    {
        house?.DispatchRotateEvent();
        house?.DispatchVariantChange();
    }
}
