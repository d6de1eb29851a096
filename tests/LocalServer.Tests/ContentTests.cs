using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Pellorin.LocalServer;

/// <summary>Walks all that ships with the game, and names each thing that does not fit another.</summary>
public sealed partial class ContentTests : RulesTest
{
    const int LastLevel = 60, Square = 8;

    /// <summary>What features ask for that are not there yet: whoever builds one takes its names off this list.</summary>
    static readonly string[] notYetThere =
    [
        "FORCE_VERSION", "NOTICE_VERSION", // absent: any version may play
        "EVENT_STRESS_TEST",
        "CRYSTALLIN_SENSOR_ACTIVATOR",
        "player.OnTrainingProceed", // absent: a step changes nothing
        "coop.",
        "harbor.",
    ];

    /// <summary>What the game's code plays by name.</summary>
    static readonly string[] soundsOfTheGame =
    [
        "others/draggable-pick", "others/animal-levelup", "others/Collect-achievement-reward", "others/no-reward-state",
        "others/building-opening", "others/log-info", "others/screen", "others/ScreenClosing", "others/order-done", "others/level-up",
        "others/like", "others/unlike", "others/beepboop", "others/boop", "others/tap", "others/coin", "others/screenshot",
        "others/reward", "others/celebration", "others/stone2", "others/loading", "others/backgroundMusic1", "others/backgroundMusic2",
        "others/backgroundMusic3", "mapElements/snap", "mapElements/beepboop", "mapElements/ship-horn-high-pitch",
        "mapElements/placement", "mapElements/construction",
    ];

    static readonly Type[] alwaysShown =
        [typeof(LevelIndicator), typeof(MoneyIndicator), typeof(StorageIndicator), typeof(CaravansaryIndicator)];

    static readonly string[] habitats = ["grassland", "desert", "mountain", "rainforest", "polar", "ocean"];

    static readonly MapElement.Type[] kinds = [.. Enum.GetValues<MapElement.Type>().Where(kind => kind != MapElement.Type.none)];
    static readonly Resource.Type[] items = [.. Enum.GetValues<Resource.Type>().Where(item => item != Resource.Type.none)];

    [Fact]
    public void TheRulesAnswerWhatTheGameAsks()
    {
        var unanswered = RulesVocabulary.Unanswered(Rules).ToList();
        AssertNone(unanswered.Where(name => !notYetThere.Any(name.StartsWith)));
        Assert.Equal([], notYetThere.Where(feature => !unanswered.Exists(name => name.StartsWith(feature))));
    }

    /// <summary>Its set-up would break off.</summary>
    [Fact]
    public void EveryCounterHasItsLevels() => AssertNone(typeof(Indicator).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Indicator)) && !type.IsAbstract && !alwaysShown.Contains(type))
        .Where(type => !Rules.GetAllInstancesOfModel("indicator").Contains(type.Name))
        .Select(type => $"{type.Name} is not in Rules/indicator.txt"));

    [Fact]
    public void NoNameIsTakenTwice() => AssertNone(Content.Rules.Instances.GroupBy(instance => instance.Name)
        .Where(same => same.Count() > 1).Select(same => $"there are {same.Count()} instances {same.Key}"));

    [Fact]
    public void EveryKindOfThingHasRulesAndAPresentation()
    {
        var built = kinds.Where(kind => (int)kind is < 700 or >= 2000);
        AssertNone(
        [
            .. kinds.Where(kind => !HasRules(kind)).Select(kind => $"{kind} has no rules"),
            .. built.Except(Assets.buildingslist.Keys).Select(kind => $"{kind} is not in assets-data"),
            .. from thing in Assets.buildings
               where thing.numLevels != 0 && HasRules(thing.type) && thing.numLevels != Ask(thing.name, "maxLevel").AsInt
               select $"{thing.name} has {thing.numLevels} levels in assets-data, and other ones in the rules",
            .. from thing in Assets.buildings
               where thing.tabGroup == 0 != (thing.menuType == MenuTabs.Land)
               select $"{thing.name}: only the land that can be bought has tab group 0",
            .. from thing in Assets.buildings
               where thing.isAnimal ? !habitats.Contains(thing.habitat) : thing.habitat != ""
               select $"{thing.name} has the habitat \"{thing.habitat}\": animals have one of {string.Join(", ", habitats)}",
            .. from table in new[] { "factory", "residency", "decoration" }
               from kind in Rules.GetAllInstancesOfModel(table)
               where TableOf(MapElement.GetType(kind)) != table
               select $"{kind} has the number {(int)MapElement.GetType(kind)}, which is none of a {table}",
        ]);

        // what is placed is built by its number
        static string TableOf(MapElement.Type kind) => SceneManager.GetBuildingFamily((int)kind) switch
        {
            SceneManager.BuildingFamily.decorative or SceneManager.BuildingFamily.block => "decoration",
            var family => family.ToString(),
        };
    }

    /// <summary>Homes, fields, animals, laboratories and planets: what one of them has, all of its group have.</summary>
    [Fact]
    public void NeighboursInTheBuildMenuArePresentedAlike()
    {
        string[] own = ["name", "habitat", "selectSFX"];
        AssertNone(
            from things in XDocument.Load(Path.Combine(Folder, "Texts", "assets-data.xml")).Descendants("building")
                .Where(thing => (int?)thing.Attribute("tabGroup") is >= 3 and <= 8).GroupBy(thing => (int)thing.Attribute("tabGroup")!)
            let usual = things.Attributes().Where(attribute => !own.Contains(attribute.Name.LocalName))
                .CountBy(attribute => attribute.ToString()).Where(same => same.Value > things.Count() / 2).Select(same => same.Key).ToList()
            from thing in things
            from lacking in usual.Except(thing.Attributes().Select(attribute => attribute.ToString()))
            select $"{thing.Attribute("name")!.Value} lacks {lacking}, which its neighbours have in assets-data");
    }

    [Theory]
    [InlineData("fa_IR")]
    [InlineData("en_US")]
    public void KindsItemsAndRemindersHaveTheirTexts(string language)
    {
        var texts = new EnhancedCatalog(Content.Texts[language].Data);
        AssertNone(Assets.buildings.Where(thing => thing.hasInfo)
            .SelectMany(thing => new[] { thing.name + "_info", thing.name + "_info_tooltip" })
            .Concat(kinds.Select(kind => kind.ToString())).Concat(items.Select(item => item.ToString()))
            .Append(Rules.GetConstant("SHORT_TERM_LOCAL_NOTIFICATION_PREFIX") + "0")
            .Where(key => !texts.HasValueForKey(key)).Select(key => $"{key} has no text in {language}"));
    }

    [Fact]
    public void EveryItemHasRulesAndAMaker()
    {
        var makers = Rules.GetAllInstancesOfModel("factory").SelectMany(factory => Names(factory, "availableProducts"))
            .GroupBy(item => item).ToDictionary(item => item.Key, item => item.Count());
        var products = Rules.GetAllInstancesOfModel("product").ToList();
        AssertNone(
        [
            .. items.Where(item => !HasRules(item)).Select(item => $"{item} has no rules"),
            .. makers.Keys.Except(products).Select(item => $"a factory makes {item}"),
            .. from item in products
               where makers.GetValueOrDefault(item) != Ask(item, "isAvailableForFactories").AsInt
               select $"{item} is made by {makers.GetValueOrDefault(item)} kinds of factories",
            .. from item in products
               from part in Names(item, "requirements")
               where Ask(part, "unlockLevel").AsInt > Ask(item, "unlockLevel").AsInt
               select $"{item} needs {part}, which comes later",
            .. products.Where(item => !new Product(item).isProduct).Select(item => $"{item} has no number of a product in Resource.Type"),
        ]);
    }

    /// <summary>Else the build menu promises what nobody can have, or customers ask for what nobody can make.</summary>
    [Fact]
    public void WhatALevelOpensCanBeBuiltAndMade()
    {
        var problems = new List<string>();
        foreach (var factory in Rules.GetAllInstancesOfModel("factory"))
        {
            var opens = Ask(factory, "unlockLevel").AsInt;
            if (opens > LastLevel)
                continue;
            Player.level = opens;
            if (Ask(factory, "constructionLimit").AsInt < 1)
                problems.Add($"{factory} comes at level {opens}, and its constructionLimit later");
            var products = Names(factory, "availableProducts").ToDictionary(item => item, item => Ask(item, "unlockLevel").AsInt);
            if (products.Count > 0 && products.Values.Min() != opens)
                problems.Add($"{factory} comes at level {opens}, and {products.MinBy(item => item.Value).Key} at level {products.Values.Min()}");
        }
        AssertNone(problems);
    }

    [Fact]
    public void EveryAnimalHasAQuestAndEveryChapterThreeGoals()
    {
        var chapters = Regex.Matches(Content.Program, "^    ([0-9]+): \"(.*)\",$", RegexOptions.Multiline)
            .ToDictionary(line => line.Groups[1].Value, line => line.Groups[2].Value.Split(", "));
        var things = chapters.Values.SelectMany(goals => goals).SelectMany(goal => goal.Split(' ').Skip(1)).Where(word => !int.TryParse(word, out _)).ToHashSet();
        AssertNone(
        [
            .. chapters.Where(chapter => chapter.Value.Length != 3).Select(chapter => $"chapter {chapter.Key} has {chapter.Value.Length} goals"),
            .. things.Where(thing => !Content.Rules.Instances.Exists(instance => instance.Name == thing)).Select(thing => $"a quest asks for {thing}, which does not exist"),
            .. Assets.buildings.Where(thing => thing.isAnimal && !things.Contains(thing.name) && !things.Contains(thing.name + "DNA"))
                .Select(animal => $"no quest asks for {animal.name}"),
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
                            problems.Add($"{instance.Name}.{attribute.Name}, levels {level} and {Player.level}: {error.Message}");
                        }
        AssertNone(problems);
    }

    /// <summary>A part of one is none, and what was won once could never be built again.</summary>
    [Fact]
    public void WhatATokenHasPaidGivesItBack() => AssertNone(
        from thing in Rules.GetAllInstancesOfModel("decoration")
        where Names(thing, "constructionRequirements").Any(price => price.EndsWith("Token")) && Ask(thing, "refundRate").AsFloat < 1
        select $"{thing} gives back {Ask(thing, "refundRate").AsFloat}");

    /// <summary>From level 6 on, buildings ask for people: for as many as the homes can hold, but in time only upgraded ones do.</summary>
    [Fact]
    public void HomesAreWorthBuildingAndUpgrading()
    {
        int PeopleAt(int level) => Rules.GetAllInstancesOfModel("residency")
            .Sum(home => Ask(home, "constructionLimit").AsInt * Ask(home, "population", level).AsInt);

        var isUpgradeNeeded = false;
        foreach (var factory in Rules.GetAllInstancesOfModel("factory"))
        {
            Player.level = Ask(factory, "unlockLevel").AsInt;
            if (Player.level is < 6 or > LastLevel)
                continue;
            var (asked, least, most) = (Ask(factory, "requiredPopulation").AsInt, PeopleAt(level: 1) / 3, PeopleAt(level: 5) * 2 / 3);
            Assert.True(asked >= least && asked <= most, $"{factory} asks for {asked} people, and with the homes of its level {least} to {most} suit");
            isUpgradeNeeded |= Ask(factory, "requiredPopulation").AsInt > PeopleAt(level: 1);
        }
        Assert.True(isUpgradeNeeded);
    }

    /// <summary>Two days of work, and nothing new to build: so a player stops.</summary>
    [Fact]
    public void EachLevelUntil40OpensABuilding() => AssertNone(Enumerable.Range(2, 39)
        .Where(level => !Rules.GetAvailableBuildingsInLevel(level).Keys.Any(kind => Assets.GetBuilding(kind)!.visibleInLevelup))
        .Select(level => $"level {level} opens nothing"));

    /// <summary>What an animal gives, and what a laboratory makes of the same.</summary>
    [Fact]
    public void NothingNewIsWorthLessThanWhatCameBefore()
    {
        var goods = Rules.GetAllInstancesOfModel("product").Where(item => Ask(item, "isAvailableForFactories").AsInt == 1)
            .OrderBy(item => Ask(item, "unlockLevel").AsInt).ToList();
        AssertNone(goods.Where(item => item.EndsWith("DNA")).GroupBy(_ => "DNA")
            .Concat(goods.Where(item => Names(item, "requirements").ToList() is [var animal] && animal.EndsWith("DNA")).GroupBy(item => Names(item, "requirements").Single()))
            .SelectMany(group => group.Zip(group.Skip(1)))
            .Where(pair => Ask(pair.Second, "price").AsInt < Ask(pair.First, "price").AsInt)
            .Select(pair => $"{pair.Second} is worth less than {pair.First}"));
    }

    [Fact]
    public void TheTutorialCanBeReadAndFollowed()
    {
        var steps = TrainingData.Load().traningSteps;
        var texts = new EnhancedCatalog(Content.Texts["en_US"].Data); // what other languages lack is said in English
        AssertNone(
        [
            .. from step in steps
               where step.type is TrainingStep.Types.dialog or TrainingStep.Types.task && !texts.HasValueForKey(step.key)
               select $"{step.key} has no text",
            .. from step in steps
               where step is { type: TrainingStep.Types.wait or TrainingStep.Types.task, locked: true }
               select $"{step.key} locks whoever is to do something",
            .. from step in steps
               where step.key.EndsWith("_unlock") && step.maxLevel != int.MaxValue
               let level = Ask(step.key[..^"_unlock".Length], "unlockLevel").AsInt
               where level != step.maxLevel
               select $"{step.key} waits for level {level}, and ends at level {step.maxLevel}",
        ]);
    }

    /// <summary>Every piece of land is a platform or an extension, and nothing stands on another thing of its layer.</summary>
    [Theory]
    [InlineData(GameContent.NewCity)]
    [InlineData(GameContent.SampleCity)]
    [InlineData(null)]
    public void ACityStandsOnFreeLandAndKeepsTheLimits(string? founded)
    {
        var city = founded == null ? Content.FoundOtherCity("Sahar") : new GameContent(Folder, founded).FoundCity();
        Player.level = city.Level;
        var land = Rules.EvaluateFormula("get_extension_positions").AsMap!.Values
            .Select(corner => (X: corner.AsMap!["x"].AsInt, Z: corner.AsMap["z"].AsInt)).ToHashSet();
        var problems = city.Obstacles.Where(extension => !land.Remove((extension.X, extension.Y)))
            .Select(extension => $"the extension at {extension.X}, {extension.Y} is on no land of its own").ToList();

        var taken = new Dictionary<(bool IsFloor, int X, int Z), string>();
        foreach (var thing in ThingsOf(city))
        {
            var (name, isFloor) = (NameOf(thing), Assets.GetBuilding((MapElement.Type)thing.Type)!.isFloor);
            for (var x = thing.X; x < thing.X + Ask(name, "tileX").AsInt; x++)
                for (var z = thing.Y; z < thing.Y + Ask(name, "tileY").AsInt; z++)
                    if (!land.Any(corner => x - corner.X is >= 0 and < Square && z - corner.Z is >= 0 and < Square))
                        problems.Add($"{name} at {x}, {z} stands on no land");
                    else if (!taken.TryAdd((isFloor, x, z), name))
                        problems.Add($"{name} at {x}, {z} stands on {taken[(isFloor, x, z)]}");
        }
        foreach (var kind in ThingsOf(city).GroupBy(NameOf))
            if (Ask(kind.Key, "constructionLimit").AsInt is var limit and > 0 && kind.Count() > limit) // 0: it waits for the player to come so far
                problems.Add($"{kind.Count()} times {kind.Key}, where level {city.Level} allows {limit}");
        AssertNone(problems);
    }

    [Fact]
    public void EveryDrawingCanBeRead()
    {
        var problems = new List<string>();
        void Note(LogEntry entry) => problems.Add(entry.Text);
        Log.Written += Note;
        var art = Path.Combine(Folder, "Art");
        var motions = MotionLibrary.Read(Path.Combine(art, "motions.txt"));
        ReadAll(new SkeletonSheet(Path.Combine(art, "Map"), motions));
        ReadAll(new SkeletonSheet(Path.Combine(art, "Overlay"), motions));
        ReadAll(new SpriteSheet(Path.Combine(art, "Gui")));
        Log.Written -= Note;
        AssertNone(problems);

        void ReadAll<T>(DrawingFolder<T> drawings) where T : class
        {
            foreach (var name in drawings.Names)
                try
                {
                    drawings.Get(name);
                }
                catch (Exception error)
                {
                    problems.Add($"{Path.GetFileName(drawings.Folder)}/{name}: {error.Message}");
                }
        }
    }

    [Fact]
    public void EveryThingAndEveryItemHasAPicture()
    {
        var (things, icons) = (new SpriteSheet(Path.Combine(Folder, "Art", "Map")).Names, new SpriteSheet(Path.Combine(Folder, "Art", "Gui")).Names);
        AssertNone(
        [
            .. kinds.Select(kind => (int)kind is > 1000 and < 1100 ? $"char-{kind}" : kind.ToString()).Except(things).Select(kind => $"{kind} has no drawing in Art/Map"),
            .. items.Select(item => item.ToString()).Except(icons).Select(item => $"{item} has no drawing in Art/Gui"),
            .. from animal in Assets.buildings
               let home = Path.Combine(Folder, "Art", "Map", animal.name + ".solid")
               where animal.isAnimal && File.Exists(home) && !File.ReadAllText(home).Contains("\nslot animal ")
               select $"{animal.name} stands still: its drawing in Art/Map has no slot animal",
        ]);
    }

    /// <summary>The game has their names in full, or puts them together in the ways below.</summary>
    [Fact]
    public void EveryDrawingIsUsed()
    {
        var named = GameCode.Strings().Concat(kinds.Select(kind => kind.ToString())).Concat(items.Select(item => item.ToString())).ToHashSet();
        AssertNone(from folder in new[] { "Map", "Overlay", "Gui" }
                   from name in new SpriteSheet(Path.Combine(Folder, "Art", folder)).Names
                   where !named.Contains(name) && !PutTogether().IsMatch(name)
                   select $"nobody asks for {folder}/{name}");
    }

    [GeneratedRegex("^(char|achievement|league|pack|button|Order-Bubble-Character)-|^(covers|floorGlow|Icon_)|(Req|-sensored)$")]
    private static partial Regex PutTogether();

    [Fact]
    public void EverySoundIsThereAndHeard()
    {
        var book = new SoundBook(Path.Combine(Folder, "Sounds"));
        var factories = Rules.GetAllInstancesOfModel("factory").ToHashSet();
        (string User, string Sound)[] wanted =
        [
            .. soundsOfTheGame.Select(sound => ("the game", sound)),
            .. from thing in Assets.buildings select (thing.name, $"mapElements/{thing.selectSFX}"),
            .. from thing in Assets.buildings
               where factories.Contains(thing.name)
               from sound in new[] { thing.collectSFX, thing.produceSFX }
               select (thing.name, $"mapElements/{sound}"),
            .. from customer in Assets.characters select (customer.name, $"characters/{customer.selectSFX}"),
            .. from customer in Assets.characters select (customer.name, $"others/{customer.collectSFX}"),
            .. from meteor in Assets.animatedMapElements select (meteor.name, $"others/{meteor.selectSFX}"),
            .. from step in TrainingData.Load().traningSteps where step.onFinishedSFX != "" select (step.key, $"others/{step.onFinishedSFX}"),
        ];
        AssertNone(
        [
            .. from use in wanted where !book.Names.Contains(use.Sound) select $"{use.User} has no sound {use.Sound}",
            .. from sound in book.Names.Except(wanted.Select(use => use.Sound)) select $"nobody plays {sound}",
        ]);
    }

    /// <summary>They are played louder than they are, and must not be cut off at the top.</summary>
    [Fact]
    public void EverySoundCanBePlayed()
    {
        var book = new SoundBook(Path.Combine(Folder, "Sounds"));
        AssertNone(
            from name in book.Names
            let clip = book.Find(name.Split('/')[0], name.Split('/')[1])
            where clip.Perform == null && clip.Peak is 0 or > 0.501f
            select $"{name} has the peak {clip.Peak}");
    }

    [Fact]
    public void DrawingsAreAsLargeAsTheRulesSay() => AssertNone(
        from kind in kinds
        let path = Path.Combine(Folder, "Art", "Map", kind + ".solid")
        where File.Exists(path)
        let size = File.ReadLines(path).First(line => line.StartsWith("size "))
        let expected = $"size {Ask(kind.ToString(), "tileX").AsInt} {Ask(kind.ToString(), "tileY").AsInt}"
        where size.Trim() != expected
        select $"{kind}.solid has \"{size}\" and not \"{expected}\"");

    /// <summary>Or people swing the sickle in vain.</summary>
    [Fact]
    public void WhatStillGrowsDoesNotLookRipe()
    {
        var skins = Directory.GetFiles(Path.Combine(Folder, "Art", "Map"), "*.solid").SelectMany(File.ReadLines)
            .Where(line => line.StartsWith("slot ") && line.Contains("skin="))
            .Select(line => line.Split("skin=")[1].Split(' ')[0].Split(',')).ToList();
        var crops = items.Select(item => item.ToString()).Where(crop => skins.Exists(shown => shown.Contains(crop + "-3"))).ToList();
        Assert.NotEmpty(crops);
        AssertNone(from crop in crops
                   from step in (string[][])[[crop + "-1", crop + "-2"], [crop + "-2", crop + "-3"], [crop + "-3", crop]]
                   where skins.All(shown => shown.Contains(step[0]) == shown.Contains(step[1]))
                   select $"{step[0]} looks like {step[1]}");
    }

    /// <summary>Whoever reads the log-in's answer stops at 64 nested records.</summary>
    [Fact]
    public void TheRulesSurviveTheWire()
    {
        var received = ThriftCodec.FromBytes<LoadData>(ThriftCodec.ToBytes(Content.AddScripts(Content.FoundCity())));
        Assert.Equal(Content.Rules.Instances.Count, received.ScriptAST!.Instances.Count);
    }

    static IEnumerable<BuildingData> ThingsOf(LoadData city) =>
    [
        .. city.Supports, .. city.Residents, .. city.Decorations,
        .. city.Factories.Select(factory => factory.BaseData), .. city.Ports.Select(port => port.BaseData),
    ];

    static string NameOf(BuildingData thing) => ((MapElement.Type)thing.Type).ToString();

    static bool HasRules(Enum kind) => Content.Rules.Instances.Exists(instance => instance.Name == kind.ToString());

    /// <summary>A list's texts, or the names of its amounts.</summary>
    IEnumerable<string> Names(string instance, string list) =>
        Ask(instance, list).AsMap!.Values.Select(entry => entry.AsMap is { } amount ? amount["name"].AsString : entry.AsString);

    Variant Ask(string instance, string attribute, int level = 1)
    {
        var question = new Scripting.ExecutionContext(instance, new Thing { level = level });
        question.Arguments["level"] = new(level);
        question.Arguments["interactCount"] = new(level * 20);
        question.Arguments["tribeLevel"] = question.Arguments["phase"] = new(level);
        question.Arguments["coopPoint"] = new(level * 300);
        question.Arguments["globalDiscount"] = question.Arguments["discountAmount"] = new(0);
        question.Arguments["product_price"] = question.Arguments["count"] = new(10);
        return Rules.GetVariable("@" + attribute, question);
    }

    static void AssertNone(IEnumerable<string> problems) => Assert.True(!problems.Any(), string.Join('\n', problems));
}
