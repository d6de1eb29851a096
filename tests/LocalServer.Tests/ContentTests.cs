using Pellorin.Map;
using Pellorin.Players;
using Pellorin.Protocol;
using Pellorin.Scripting;
using Pellorin.Scripting.Syntax;

namespace Pellorin.LocalServer;

/// <summary>Walks all that ships with the game, and names each thing that does not fit another.</summary>
public sealed class ContentTests : RulesTest
{
    const int LastLevel = 60;

    static IEnumerable<MapElement.Type> BuiltKinds => Enum.GetValues<MapElement.Type>().Where(type => (int)type is > 0 and < 700 or >= 2000);

    /// <summary>What features ask for that are not there yet: whoever builds one takes its names off this list.</summary>
    static readonly string[] notYetThere =
    [
        "FORCE_VERSION", "NOTICE_VERSION", // absent: any version may play
        "EVENT_STRESS_TEST", "CRYSTALLIN_SENSOR_ACTIVATOR", "REWARD_RANK", "CLIENT_", "get_service_hostname", "get_training_reward",
        "get_lumbrin_info_link", "get_remaining_time_weeklyLike", "get_indicator_", "player.dailyRewards", "player.OnDailyRewardCollect",
        "player.OnTrainingProceed", "tutorialLogic.", "tribe.", "coop.", "coopShip.", "harborShip.", "harbor.", "league.", "achievement.", "gift.",
        "store.", "adsController.", "tradeCenter.",
    ];

    [Fact]
    public void TheRulesAnswerWhatTheGameAsks()
    {
        var unanswered = RulesVocabulary.Unanswered(Rules).ToList();
        AssertNone(unanswered.Where(name => !notYetThere.Any(name.StartsWith)));
        Assert.Equal([], notYetThere.Where(feature => !unanswered.Exists(name => name.StartsWith(feature))));
    }

    [Fact]
    public void EveryKindOfThingHasRulesAndAPresentation() => AssertNone(
    [
        .. Enum.GetValues<MapElement.Type>().Where(type => type != MapElement.Type.none && FindInstance(type.ToString()) == null)
            .Select(type => $"{type} has no rules"),
        .. BuiltKinds.Except(Assets.buildingslist.Keys).Select(type => $"{type} is not in assets-data"),
        .. Assets.buildings.Where(building => building.numLevels != 0 && building.numLevels != Ask(building.name, "maxLevel").AsInt)
            .Select(building => $"{building.name} has another number of levels in assets-data than in the rules"),
        .. Assets.buildings.Where(building => building.tabGroup == 0 != (building.menuType == -2))
            .Select(building => $"{building.name}: only the land that can be bought has tab group 0"),
    ]);

    [Fact]
    public void EveryItemHasRulesAndAMaker()
    {
        var makers = Rules.GetAllInstancesOfModel("factory").SelectMany(factory => Ask(factory, "availableProducts").AsMap!.Values).ToLookup(item => item.AsString);
        AssertNone(
        [
            .. Enum.GetValues<Resource.Type>().Where(item => item != Resource.Type.none && FindInstance(item.ToString()) == null)
                .Select(item => $"{item} has no rules"),
            .. Rules.GetAllInstancesOfModel("product").Where(item => makers[item].Count() != Ask(item, "isAvailableForFactories").AsInt)
                .Select(item => $"{item} is made by {makers[item].Count()} kinds of factories"),
            .. makers.Where(item => !Enum.IsDefined(typeof(Resource.Type), item.Key)).Select(item => $"a factory makes {item.Key}"),
            .. Rules.GetAllInstancesOfModel("product").SelectMany(item => Ask(item, "requirements").AsMap!.Values.Select(need => need.AsMap!["name"].AsString)
                .Where(need => Ask(need, "unlockLevel").AsInt > Ask(item, "unlockLevel").AsInt)
                .Select(need => $"{item} needs {need}, which comes later")),
        ]);
    }

    /// <summary>Numbers may depend on levels: each attribute has to have a value at every one.</summary>
    [Fact]
    public void EveryAttributeHasAValueAtEveryLevel()
    {
        var problems = new List<string>();
        foreach (var instance in Content.Rules.Instances)
            foreach (var attribute in instance.Attributes)
                for (Player.level = 1; Player.level <= LastLevel; Player.level += 7)
                    for (var level = 1; level <= 3; level++)
                        try
                        {
                            Assert.True(Ask(instance.Name, attribute.Name, level).HasValue);
                        }
                        catch (Exception error)
                        {
                            problems.Add($"{instance.Name}.{attribute.Name} at level {level} of a level {Player.level} player: {error.Message}");
                        }
        AssertNone(problems);
    }

    [Fact]
    public void CitiesStandOnFreeLandAndKeepTheLimits() => AssertNone([.. CheckCity(Content.FoundCity()), .. CheckCity(Content.FoundOtherCity())]);

    [Fact]
    public void ThePlayerSurvivesTheWire()
    {
        var sent = Content.AddScripts(Content.FoundCity());
        var received = ThriftCodec.FromBytes<LoadData>(ThriftCodec.ToBytes(sent));
        Assert.Equal(Content.Rules.Instances.Count, received.ScriptAST!.Instances.Count);
    }

    /// <summary>Every piece of land is a platform or an extension, and nothing stands on another thing of its layer.</summary>
    IEnumerable<string> CheckCity(LoadData city)
    {
        Player.level = city.Level;
        var land = Rules.EvaluateFormula("get_extension_positions").AsMap!.Values.Select(corner => (corner.AsMap!["x"].AsInt, corner.AsMap["z"].AsInt)).ToHashSet();
        var things = new[] { city.Supports, city.Residents, city.Decorations }.SelectMany(list => list)
            .Concat(city.Factories.Select(factory => factory.BaseData)).Concat(city.Ports.Select(port => port.BaseData)).ToList();
        foreach (var extension in city.Obstacles.Where(extension => !land.Remove((extension.X, extension.Y))))
            yield return $"{city.Name}: the extension at {extension.X}, {extension.Y} is on no land of its own";

        var taken = new Dictionary<(bool, int, int), string>();
        foreach (var thing in things)
        {
            var name = ((MapElement.Type)thing.Type).ToString();
            var isFloor = Assets.GetBuilding((MapElement.Type)thing.Type)!.isFloor;
            for (var x = thing.X; x < thing.X + Ask(name, "tileX").AsInt; x++)
                for (var z = thing.Y; z < thing.Y + Ask(name, "tileY").AsInt; z++)
                    if (!land.Any(corner => x >= corner.Item1 && x < corner.Item1 + 8 && z >= corner.Item2 && z < corner.Item2 + 8))
                        yield return $"{city.Name}: {name} at {x}, {z} stands on no land";
                    else if (!taken.TryAdd((isFloor, x, z), name))
                        yield return $"{city.Name}: {name} at {x}, {z} stands on {taken[(isFloor, x, z)]}";
        }
        foreach (var kind in things.GroupBy(thing => ((MapElement.Type)thing.Type).ToString()))
            if (Ask(kind.Key, "constructionLimit").AsInt is var limit and >= 0 && kind.Count() > limit)
                yield return $"{city.Name} has {kind.Count()} times {kind.Key}, and may have {limit} at level {city.Level}";
    }

    Variant Ask(string instance, string attribute, int level = 1)
    {
        var question = new Scripting.ExecutionContext(instance, new Thing(level));
        question.Arguments["level"] = new(level);
        question.Arguments["interactCount"] = new(level * 20);
        return Rules.GetVariable("@" + attribute, question);
    }

    Instance? FindInstance(string name) => Content.Rules.Instances.Find(instance => instance.Name == name);

    static void AssertNone(IEnumerable<string> problems) => Assert.True(!problems.Any(), string.Join('\n', problems));

    sealed class Thing(int level) : IContext
    {
        public Variant getVariable(string name) => name == "level" ? new(level) : default;

        public void setVariable(string name, Variant value)
        {
        }
    }
}
