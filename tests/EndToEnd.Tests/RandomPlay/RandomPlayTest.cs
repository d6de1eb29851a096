using static Pellorin.Core.ServerMessageManager;
using static Pellorin.Quests.Quest;

namespace Pellorin.EndToEnd;

/// <summary>
/// The base class of tests with random actions. It remembers what the player has, and checks that the next session loads the same.
/// </summary>
public abstract class RandomPlayTest : SocialTest
{
    /// <summary>The only source of random numbers, so that the same seed repeats the same run.</summary>
    protected Random random { get; set; } = new();

    /// <summary>Compares the new session with the remembered state. Null if nothing was remembered.</summary>
    Action? compare;

    /// <summary>Remembers what the player has, to compare it with what the next session loads.</summary>
    protected void Remember()
    {
        var (quests, achievements, company) = (Quests(), Achievements(), SocialTies());
        var (before, city, work, customers, caravans) = (Possessions(), City(), Work(), Customers(), Caravans());
        compare = () =>
        {
            Assert.Equal(before, Possessions());
            Assert.Equal(Describe(city), Describe(City()));
            Assert.Equal(Describe(work), Describe(Work()));
            Assert.Empty(customers.Except(Customers()));
            Assert.Equal(Describe(caravans), Describe(Caravans()));
            Assert.Equal(achievements, Achievements());
            AssertNoneIsLower(quests);
            Assert.Empty(company.Except(SocialTies()));
        };
    }

    protected override void CloseFirstPopups()
    {
        compare?.Invoke();
        compare = null;
        base.CloseFirstPopups();
    }

    protected T? Any<T>(Func<T, bool> fits) where T : Building
    {
        var all = SceneManager.instance!.mapElements.OfType<T>().Where(thing => thing is not Map.Platform && fits(thing)).ToList();
        return all.Count == 0 ? null : all[random.Next(all.Count)];
    }

    static string Possessions() => string.Join("\n",
        [$"money {Player.money}", $"gems {Player.pearl}", $"experience {Player.xp}", $"level {Player.level}",
        $"people {Player.population}", $"room {Player.storageMaxCapacity}",
        .. Player.storage.allKeis.Order().Select(item => (item, Count: Player.storage.Count(item))).Where(item => item.Count != 0)
            .Select(item => $"{item.item} {item.Count}")]);

    /// <summary>
    /// Returns the player's tribe, messages and friends. The next session may have more of them, because other players continue to act.
    /// </summary>
    static List<string> SocialTies() =>
    [
        .. Player.hasTribe ? [$"tribe {Player.tribe!.tribeData!.Name}"] : Array.Empty<string>(),
        .. (InboxIndicator.instance!.messages ?? [])
            // A request disappears when the player can no longer decide about it, for example because both are friends already.
            .Where(letter => (MessageType)letter.Type is not (
                MessageType.MESSAGE_EVENT_JOIN_REQUEST or MessageType.MESSAGE_EVENT_FRIEND_REQUEST))
            .Select(letter => $"letter {letter.Id}"),
        .. SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends.Select(friend => $"friend {friend.Name}"),
    ];

    static List<(string What, Building.State State, int FinishTime)> City() =>
    [
        .. SceneManager.instance!.mapElements.OfType<Building>()
            .Where(thing => thing is not Map.Platform && thing.state != Building.State.preview)
            .Select(thing => ($"{thing.type} at {thing.buildingData!.X}, {thing.buildingData.Y}, look {thing.variation}, level {thing.level}, "
                + $"{thing.interactCount} products collected",
                thing.state, thing.buildingData.FinishTime)),
    ];

    /// <summary>
    /// Describes the buildings as they must be now. A building whose construction time has ended must be waiting for the player to open it.
    /// </summary>
    static string Describe(List<(string What, Building.State State, int FinishTime)> city) => string.Join("\n", city
        .Select(thing => thing.What + ", " + (thing.State != Building.State.underConstruction ? thing.State.ToString()
            : thing.FinishTime <= TimeManagerCore.UtcNowTimestamp ? "opening" : $"ready at {thing.FinishTime}"))
        .Order(StringComparer.Ordinal));

    static List<FactoryData> Work() =>
        [.. SceneManager.instance!.mapElements.OfType<Factory2>()
            .Select(maker => ThriftCodec.FromBytes<FactoryData>(ThriftCodec.ToBytes(maker.data!)))];

    /// <summary>Describes the factories as they must be now, including the work that has continued since they were remembered.</summary>
    static string Describe(List<FactoryData> work) => string.Join("\n", work.Select(factory =>
    {
        factory.CatchUp(TimeManagerCore.UtcNowTimestamp, product => new Product(product).productionTime);
        return $"{(MapElement.Type)factory.BaseData.Type} at {factory.BaseData.X}, {factory.BaseData.Y}: "
            + $"queue of {factory.ProductLine.Count} with {Items(factory.ProductLine)}; shelf of {factory.StorageLine.Count} with {Items(factory.StorageLine)}";
    }).Order(StringComparer.Ordinal));

    static string Items(List<QueueData> places) =>
        string.Join(", ", places.Where(place => place.Product != 0).Select(place => (Resource.Type)place.Product).Order());

    /// <summary>
    /// Returns the ids of the orders at the order station. Leaves out customers who have left while nobody was waiting to take their
    /// position.
    /// </summary>
    static List<long> Customers() =>
        [.. OrderProvider.Instance!.CurrentOrderCharacters.Where(customer => !customer.Order.dead).Select(customer => customer.Order.id)];

    static List<(int Arrival, string Wagons)> Caravans() => [.. Caravansary.instance!.lines.Where(line => !line.locked)
        .Select(line => (line.arrivalTime, string.Join(", ",
            (line.orders ?? []).Select(wagon => $"{wagon.requirement.name} {wagon.state}"))))];

    /// <summary>
    /// Describes the caravans as they must be now. A traveling caravan is described only by its arrival time, because the server chooses
    /// its next wagons only after it has received the departure.
    /// </summary>
    static string Describe(List<(int Arrival, string Wagons)> caravans) => string.Join("\n",
        caravans.Select(caravan => caravan.Arrival > TimeManagerCore.UtcNowTimestamp ? $"back at {caravan.Arrival}" : caravan.Wagons));

    List<(string Id, QuestState State, double Progress)> Quests() =>
        [.. Ask(QuestController.instance!.GetAllQuests()).Select(quest => (quest.Id, Ask(quest.GetState()), Ask(quest.GetProgress())))];

    /// <summary>
    /// Checks that no quest has lost progress. Quests may have advanced, because the server knows about a new level before the player has
    /// seen it.
    /// </summary>
    void AssertNoneIsLower(List<(string Id, QuestState State, double Progress)> before)
    {
        foreach (var (id, state, progress) in before)
        {
            var quest = Ask(QuestController.instance!.GetQuest(id));
            var now = Ask(quest.GetState());
            Assert.True(now > state || now == state && Ask(quest.GetProgress()) >= progress,
                $"{id} was {state} at {progress}, and is {now}");
        }
    }

    /// <summary>
    /// Describes the player's achievements, except for the one that counts the population. When a session ended, some new people may still
    /// have been flying to the counter, so they were not counted yet.
    /// </summary>
    static string Achievements() => string.Join("\n", AchievementLoader.instance!.achievementsDataList.Values
        .Where(data => data.type != AchievementData.Type.achievement_oxygen)
        .Select(data => $"{data.type}: {data.progress}, {data.collectedRewards} collected"));
}
