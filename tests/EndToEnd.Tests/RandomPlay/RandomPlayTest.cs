using System.Reflection;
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

    /// <summary>
    /// The values of <see cref="Player"/> that may differ in the next session. Other players change the rank, the likes and the tribe, and
    /// the calendar changes the daily present.
    /// </summary>
    static readonly string[] changing =
    [
        nameof(Player.rank), nameof(Player.leaguePoints), nameof(Player.likesReceivedTotal), nameof(Player.likesReceivedSinceLastLoad),
        nameof(Player.hasTribe), nameof(Player.iAmTribeAuthority),
        nameof(Player.dailyRewardCollected), nameof(Player.dailyRewardLastCollected), nameof(Player.dailyRewardIteration),
        ProfileKeyValueManager.SETTINGS_SOCIAL_TOTAL_GIFTS_SENT, "quests",
    ];

    /// <summary>All gifts and rewards that the player could collect so far. Once collected, they must not come back.</summary>
    readonly HashSet<string> offered = [];

    /// <summary>Compares the new session with the remembered state. Null if nothing was remembered.</summary>
    Action? compare;

    /// <summary>
    /// Returns the seeds in the environment variable SEEDS, such as "7" or "1-200", or the given usual ones if it is not set.
    /// </summary>
    protected static TheoryData<int> ReadSeeds(string usual)
    {
        var range = (Environment.GetEnvironmentVariable("SEEDS") ?? usual).Split('-').Select(int.Parse).ToList();
        return [.. Enumerable.Range(range[0], range[^1] - range[0] + 1)];
    }

    /// <summary>Remembers what the player has, to compare it with what the next session loads.</summary>
    protected void Remember()
    {
        var (quests, achievements, company) = (Quests(), Achievements(), SocialTies());
        var (before, city, work, customers, caravans) = (Possessions(), City(), Work(), Customers(), Caravans());
        offered.UnionWith(Offers());
        var collected = offered.Except(Offers()).ToList();
        compare = () =>
        {
            var now = Possessions();
            Assert.Equal(before.Except(now), now.Except(before)); // Fails if anything differs, and shows only the differences.
            Assert.Equal(Describe(city), Describe(City()));
            Assert.Equal(Describe(work), Describe(Work()));
            AssertNoneHasLeft(customers);
            AssertSame(caravans);
            Assert.Equal(achievements, Achievements());
            AssertNoneIsLower(quests);
            Assert.Empty(company.Except(SocialTies()));
            Assert.Empty(collected.Intersect(Offers()));
            offered.UnionWith(Offers());
        };
    }

    protected override void CloseFirstPopups()
    {
        compare?.Invoke();
        compare = null;
        base.CloseFirstPopups();
    }

    /// <summary>Returns a random building that meets the condition, or null if there is none.</summary>
    /// <remarks>Each building type is equally likely.</remarks>
    protected T? Any<T>(Func<T, bool> fits) where T : Building
    {
        var types = SceneManager.instance!.mapElements.OfType<T>().Where(thing => thing is not Map.Platform && fits(thing))
            .GroupBy(thing => thing.type).Select(type => type.ToList()).ToList();
        return types.Count > 0 && types[random.Next(types.Count)] is var all ? all[random.Next(all.Count)] : null;
    }

    /// <summary>Returns all numbers, texts and settings that the game stores about the player, and the goods in the warehouse.</summary>
    static List<string> Possessions() =>
    [
        .. typeof(Player).GetProperties(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)
            .Where(fact => (fact.PropertyType.IsPrimitive || fact.PropertyType == typeof(string)) && !changing.Contains(fact.Name))
            .Select(fact => $"{fact.Name} {fact.GetValue(Player)}"),
        .. Player.metadata.Settings.Where(setting => IsKept(setting.Key)).Select(setting => $"{setting.Key} {setting.Value}").Order(),
        .. Player.storage.allKeis.Order().Select(item => (item, Count: Player.storage.Count(item))).Where(item => item.Count != 0)
            .Select(item => $"{item.item} {item.Count}"),
    ];

    /// <summary>Whether a setting must be the same in the next session.</summary>
    /// <remarks>
    /// The game sends some settings only once, even if the connection fails: for how long the sound was on, and which hints the player has
    /// seen. The end of a boost can differ by a second, because game and server both calculate it.
    /// </remarks>
    static bool IsKept(string setting) => !changing.Contains(setting) && !setting.Contains("totalTime") && !setting.StartsWith("flag.")
        && setting != ProfileKeyValueManager.SETTINGS_ROVUV_BOOST_EXPIRE_DATE;

    /// <summary>Returns the gifts and rewards that the player can collect now, each with an id that never occurs again.</summary>
    List<string> Offers() =>
    [
        // The game itself adds the message with the id 1, which reminds the player of the registration, to every inbox.
        .. (InboxIndicator.instance!.messages ?? []).Where(letter => letter.Id != 1).Select(letter => $"letter {letter.Id}"),
        .. CoopManager.instance!.coop.data.CoopReward is { } chest
            ? [$"chest of the race {chest.AssignedToCoopId}"] : Array.Empty<string>(),
        // The game knows only the player's latest request, and none while the player has no tribe. The server knows all of them.
        .. Server.World.Requests.Append(DonationRequestManager.lastDoantionRequestOfCurrentPlayer)
            .Where(request => request is { IsCollected: false, CurrentValue: > 0 } && request.Owner.Id == Player.id)
            .Select(request => $"donations for the request {request!.Id}"),
        .. !Player.dailyRewardCollected && TimeManagerCore.UtcNowTimestamp >= Player.dailyRewardLastCollected + 86400
            ? [$"present of {TimeManagerCore.UtcNow:d}"] : Array.Empty<string>(),
    ];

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
        .. SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.friends
            .Select(friend => $"friend {friend.Name}, last gift at {friend.LastGiftSentAt}"),
        .. SceneManager.instance.mapElements.Get<Club>(MapElement.Type.club)!.invitees
            .Select(invitee => $"{invitee.InvitationRewardCollectPhase} rewards for {invitee.Name}"),
    ];

    static List<(string What, Building.State State, int FinishTime)> City() =>
    [
        .. SceneManager.instance!.mapElements.OfType<Building>()
            .Where(thing => thing is not Map.Platform && thing.state != Building.State.preview)
            .Select(thing => ($"{thing.type} at {thing.buildingData!.X}, {thing.buildingData.Y}, look {thing.variation}, "
                + $"level {thing.level}, {thing.interactCount} products collected",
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

    static string Items(List<QueueData> places) => string.Join(", ", places
        .Select(place => $"{(FactoryProduct.State)place.Status} {(Resource.Type)place.Product}").Order());

    /// <summary>
    /// Returns the orders at the order station. Leaves out customers who have left while nobody was waiting to take their position.
    /// </summary>
    static List<(long Id, string What, int Arrival)> Customers() =>
        [.. OrderProvider.Instance!.CurrentOrderCharacters.Select(customer => customer.Order).Where(order => !order.dead).Select(order =>
            (order.id, $"{Items(order.requirements)} for {order.money} money, {order.xp} experience, {Items(order.rewards)}",
                order.finishTime))];

    /// <summary>Checks that all customers are still there with the same orders, or arrive at the same time as before.</summary>
    static void AssertNoneHasLeft(List<(long Id, string What, int Arrival)> before)
    {
        var (customers, now) = (Customers(), TimeManagerCore.UtcNowTimestamp);
        foreach (var (id, what, arrival) in before)
        {
            var customer = Assert.Single(customers, customer => customer.Id == id);
            Assert.Equal(what, customer.What);
            if (arrival != Order.WaitsForServer)
                Assert.Equal(Math.Max(arrival, now), Math.Max(customer.Arrival, now));
        }
    }

    static string Items(Requirements items) => string.Join(" + ", items.Select(item => $"{item.count} {item.name}"));

    /// <summary>
    /// Returns the arrival times and the wagons of the caravans. The wagons are null if the caravan has left, because the server then
    /// chooses its next wagons.
    /// </summary>
    static List<(int Arrival, string? Wagons)> Caravans() => [.. Caravansary.instance!.lines.Where(line => !line.locked)
        .Select(line => (line.arrivalTime, line.loaded ? null : string.Join(", ", (line.orders ?? []).Select(wagon =>
            $"{wagon.state} {Items([wagon.requirement])} for {wagon.money} money, {wagon.xp} experience, {Items(wagon.rewards)}"))))];

    static void AssertSame(List<(int Arrival, string? Wagons)> before)
    {
        foreach (var (caravan, later) in before.Zip(Caravans()))
            if (Describe(caravan) is { } known)
                Assert.Equal(known, Describe(later));

        static string? Describe((int Arrival, string? Wagons) caravan) =>
            caravan.Arrival > TimeManagerCore.UtcNowTimestamp ? $"back at {caravan.Arrival}" : caravan.Wagons;
    }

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
