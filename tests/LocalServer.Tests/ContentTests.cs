/*
 * Compares the shipped rules, texts, assets, drawings, sounds and cities with each other, mostly
 * by the names they share. Most tests describe each problem in a sentence and pass the sentences
 * to AssertNone, so that one run reports them together. Ask evaluates an attribute of the rules
 * for a given building level, and Names reads an attribute that is a list. The level of the player
 * is shared state in Player.level: a test that examines a certain level must set it before it
 * asks. ReadChapters supplies the goals of the quests from the text of the program.
 */
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Pellorin.LocalServer;

/// <summary>Checks all content that ships with the game, and lists everything that is missing or contradictory.</summary>
public sealed partial class ContentTests : RulesTest
{
    /// <summary>
    /// LastLevel is the highest player level that the tests examine. Square is the side of a square
    /// of land in tiles: one with its corner at 0 covers the tiles 0 to 7.
    /// </summary>
    const int LastLevel = 60, Square = 8;

    /// <summary>
    /// The beginnings of names that the game requests but the rules do not define, mostly for features that do not exist yet. Remove a name
    /// from this list when you add its feature.
    /// </summary>
    static readonly string[] undefinedNames =
    [
        "FORCE_VERSION", "NOTICE_VERSION", // Without a required version, every version of the game may connect.
        "EVENT_STRESS_TEST",
        "CRYSTALLIN_SENSOR_ACTIVATOR",
        "player.OnTrainingProceed", // A tutorial step does not change the player's account.
        "coop.",
    ];

    /// <summary>The sounds that the game's code plays by name.</summary>
    static readonly string[] soundsOfTheGame =
    [
        "others/draggable-pick", "others/animal-levelup", "others/Collect-achievement-reward", "others/no-reward-state",
        "others/building-opening", "others/log-info", "others/screen", "others/ScreenClosing", "others/order-done", "others/level-up",
        "others/like", "others/unlike", "others/beepboop", "others/boop", "others/tap", "others/coin", "others/screenshot",
        "others/reward", "others/celebration", "others/stone2", "others/loading", "others/backgroundMusic1", "others/backgroundMusic2",
        "others/backgroundMusic3", "mapElements/snap", "mapElements/beepboop", "mapElements/ship-horn-high-pitch",
        "mapElements/placement", "mapElements/construction",
    ];

    /// <summary>
    /// These counters are exempt from the test that looks for each subclass of Indicator in the
    /// rules. A new counter without levels there must be added here.
    /// </summary>
    static readonly Type[] alwaysShown =
        [typeof(LevelIndicator), typeof(MoneyIndicator), typeof(StorageIndicator), typeof(CaravansaryIndicator)];

    static readonly string[] habitats = ["grassland", "desert", "mountain", "rainforest", "polar", "ocean"];

    static readonly MapElement.Type[] kinds = [.. Enum.GetValues<MapElement.Type>().Where(kind => kind != MapElement.Type.none)];
    /// <summary>
    /// Elements with the numbers 700 to 1999 are left out, so they need no entry in assets-data.
    /// For example, 699 and 2000 belong to this list, but 700 does not.
    /// </summary>
    static readonly MapElement.Type[] built = [.. kinds.Where(kind => (int)kind is < 700 or >= 2000)];
    static readonly Resource.Type[] items = [.. Enum.GetValues<Resource.Type>().Where(item => item != Resource.Type.none)];

    [Fact]
    public void Rules_define_every_name_that_the_game_requests()
    {
        // The list is made once because both checks need it: the first finds unanswered names that
        // no prefix excuses.
        var unanswered = RulesVocabulary.Unanswered(Rules).ToList();
        AssertNone(unanswered.Where(name => !undefinedNames.Any(name.StartsWith)));
        // The second check works the other way round. A prefix that no longer matches an
        // unanswered name is reported, so the list of exceptions cannot outlive the gaps it
        // excuses.
        Assert.Equal([], undefinedNames.Where(feature => !unanswered.Exists(name => name.StartsWith(feature))));
    }

    /// <summary>The setup of a counter without levels would fail.</summary>
    [Fact]
    public void Every_counter_has_its_levels_in_the_rules() => AssertNone(typeof(Indicator).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Indicator)) && !type.IsAbstract && !alwaysShown.Contains(type))
        .Where(type => !Rules.GetAllInstancesOfModel("indicator").Contains(type.Name))
        .Select(type => $"{type.Name} is not in Rules/indicator.txt"));

    /// <summary>
    /// Rules are looked up by name alone, as in HasRules, so a second instance of the same name
    /// could not be told from the first.
    /// </summary>
    [Fact]
    public void No_two_instances_of_the_rules_have_the_same_name() => AssertNone(Content.Rules.Instances.GroupBy(instance => instance.Name)
        .Where(same => same.Count() > 1).Select(same => $"there are {same.Count()} instances {same.Key}"));

    [Fact]
    public void Every_type_of_map_element_has_rules_and_an_entry_in_assets_data()
    {
        // Things with 0 levels in assets-data are not compared with maxLevel. The condition on the
        // tab group is read from left to right, as (tabGroup == 0) != (menuType == Land), so it
        // finds land outside group 0 as well as other things inside it. The last query compares
        // the table in which an instance stands with the family that its number gives.
        AssertNone(
        [
            .. kinds.Where(kind => !HasRules(kind)).Select(kind => $"{kind} has no rules"),
            .. built.Except(Assets.buildingslist.Keys).Select(kind => $"{kind} is not in assets-data"),
            .. from thing in Assets.buildings
               where thing.numLevels != 0 && HasRules(thing.type) && thing.numLevels != Ask(thing.name, "maxLevel").AsInt
               select $"{thing.name} has {thing.numLevels} levels in assets-data, but another number in the rules",
            .. from thing in Assets.buildings
               where thing.tabGroup == 0 != (thing.menuType == MenuTabs.Land)
               select $"{thing.name}: only the land that can be bought has tab group 0",
            .. from thing in Assets.buildings
               where thing.isAnimal ? !habitats.Contains(thing.habitat) : thing.habitat != ""
               select $"{thing.name} has the habitat \"{thing.habitat}\": animals have one of {string.Join(", ", habitats)}",
            .. from table in new[] { "factory", "residency", "decoration" }
               from kind in Rules.GetAllInstancesOfModel(table)
               where TableOf(MapElement.GetType(kind)) != table
               select $"{kind} has the number {(int)MapElement.GetType(kind)}, which does not belong to a {table}",
        ]);

        // The game chooses the class of a placed building by the building's number.
        static string TableOf(MapElement.Type kind) => SceneManager.GetBuildingFamily((int)kind) switch
        {
            SceneManager.BuildingFamily.decorative or SceneManager.BuildingFamily.block => "decoration",
            var family => family.ToString(),
        };
    }

    /// <summary>
    /// An attribute that most homes, fields, animals, laboratories or planets share must not be missing in the others of the same group.
    /// </summary>
    [Fact]
    public void Buildings_of_one_menu_group_share_their_usual_attributes_in_assets_data()
    {
        // These attributes naturally differ from building to building, so they are not expected to
        // be shared.
        string[] own = ["name", "habitat", "selectSFX"];
        // Name and value are counted together, as in tabGroup="3", so a building with a different
        // value is reported like one without the attribute. An attribute is usual when more than
        // half of the group has it: in a group of 8 or 9, the division gives 4, so 5 buildings
        // must agree. Buildings without a tabGroup fail the pattern and are skipped.
        AssertNone(
            from things in XDocument.Load(Path.Combine(Folder, "Texts", "assets-data.xml")).Descendants("building")
                .Where(thing => (int?)thing.Attribute("tabGroup") is >= 3 and <= 8).GroupBy(thing => (int)thing.Attribute("tabGroup")!)
            let usual = things.Attributes().Where(attribute => !own.Contains(attribute.Name.LocalName))
                .CountBy(attribute => attribute.ToString()).Where(same => same.Value > things.Count() / 2).Select(same => same.Key).ToList()
            from thing in things
            from lacking in usual.Except(thing.Attributes().Select(attribute => attribute.ToString()))
            select $"{thing.Attribute("name")!.Value} lacks {lacking}, which most buildings of its menu group have in assets-data");
    }

    [Theory]
    [InlineData("fa_IR")]
    [InlineData("en_US")]
    public void Buildings_items_and_reminders_have_texts(string language)
    {
        var texts = new EnhancedCatalog(Content.Texts[language].Data);
        // A new building needs its description even before it has an entry in assets-data.
        var described = Assets.buildings.Where(thing => thing.hasInfo).Select(thing => thing.name)
            .Concat(built.Except(Assets.buildingslist.Keys).Select(kind => kind.ToString()));
        // The popup for a new level shows the tooltip.
        var announced = Assets.buildings.Where(thing => thing.visibleInLevelup);
        // Without this text, the card in the build menu has no button that explains what the building makes.
        var explained = Assets.buildings.Where(thing => thing.menuType is MenuTabs.Labs or MenuTabs.Wonders);
        // The suffix tells which text is meant: "_info" for the description, "_info_tooltip" for
        // the level popup and "_back_info" for the card. The plain names of kinds and items are
        // keys as well. Of the reminders, only the first text is checked, whose key is the prefix
        // from the rules followed by 0.
        AssertNone(described.Select(name => name + "_info").Concat(announced.Select(thing => thing.name + "_info_tooltip"))
            .Concat(explained.Select(thing => thing.name + "_back_info"))
            .Concat(kinds.Select(kind => kind.ToString())).Concat(items.Select(item => item.ToString()))
            .Append(Rules.GetConstant("SHORT_TERM_LOCAL_NOTIFICATION_PREFIX") + "0")
            .Where(key => !texts.HasValueForKey(key)).Select(key => $"{key} has no text in {language}"));
    }

    [Fact]
    public void Every_item_has_rules_and_every_product_has_its_factory()
    {
        // Counts for each item how many types of factories offer it. An item that no factory
        // offers has no entry, and GetValueOrDefault then returns 0 below.
        var makers = Rules.GetAllInstancesOfModel("factory").SelectMany(factory => Names(factory, "availableProducts"))
            .GroupBy(item => item).ToDictionary(item => item.Key, item => item.Count());
        var products = Rules.GetAllInstancesOfModel("product").ToList();
        // The attribute isAvailableForFactories is compared with the number of makers, not just
        // with zero. A product with the value 1 is reported when two types of factories list it,
        // and also when none does. An ingredient may be unlocked at the same level as its product,
        // but not later.
        AssertNone(
        [
            .. items.Where(item => !HasRules(item)).Select(item => $"{item} has no rules"),
            .. makers.Keys.Except(products).Select(item => $"a factory makes {item}, which is not a product in the rules"),
            .. from item in products
               where makers.GetValueOrDefault(item) != Ask(item, "isAvailableForFactories").AsInt
               select $"{item} is made by {makers.GetValueOrDefault(item)} types of factories",
            .. from item in products
               from part in Names(item, "requirements")
               where Ask(part, "unlockLevel").AsInt > Ask(item, "unlockLevel").AsInt
               select $"{item} needs {part}, which is unlocked later",
            .. products.Where(item => !new Product(item).isProduct)
                .Select(item => $"{item} has a number in Resource.Type that does not belong to a product"),
        ]);
    }

    /// <summary>Otherwise the build menu would offer what cannot be built, or customers would order what cannot be made.</summary>
    [Fact]
    public void A_factory_and_its_first_product_are_available_from_the_same_level()
    {
        var problems = new List<string>();
        foreach (var factory in Rules.GetAllInstancesOfModel("factory"))
        {
            var opens = Ask(factory, "unlockLevel").AsInt;
            // Factories that open beyond the last level are not examined, because a player in the
            // tested range does not get them.
            if (opens > LastLevel)
                continue;
            // The construction limit can depend on the level of the player, so the level must be
            // set before the limit is asked for.
            Player.level = opens;
            if (Ask(factory, "constructionLimit").AsInt < 1)
                problems.Add($"{factory} is unlocked at level {opens}, but its constructionLimit is 0 there");
            // ToDictionary throws when a factory lists the same product twice, so such a list
            // fails the test as well.
            var products = Names(factory, "availableProducts").ToDictionary(item => item, item => Ask(item, "unlockLevel").AsInt);
            // A factory without products passes. Otherwise the lowest product level must equal the
            // factory's own: a first product that is unlocked earlier is reported just like one
            // that comes later.
            if (products.Count > 0 && products.Values.Min() != opens)
                problems.Add($"{factory} is unlocked at level {opens}, but its first product {products.MinBy(item => item.Value).Key} at level {products.Values.Min()}");
        }
        AssertNone(problems);
    }

    /// <summary>A factory offers its products only up to the first one that is still locked.</summary>
    [Fact]
    public void The_products_of_a_factory_are_sorted_by_their_levels() => AssertNone(
        from factory in Rules.GetAllInstancesOfModel("factory")
        from pair in Names(factory, "availableProducts").Zip(Names(factory, "availableProducts").Skip(1))
        where Ask(pair.First, "unlockLevel").AsInt > Ask(pair.Second, "unlockLevel").AsInt
        select $"{factory} lists {pair.Second} after {pair.First}, which is unlocked later");

    [Fact]
    public void Every_animal_has_a_quest_and_every_chapter_has_three_goals()
    {
        var chapters = ReadChapters();
        // Drops the verb and the numbers of each goal, so "collect 3 carrot" leaves "carrot". The
        // remaining words must be names of instances in the rules.
        var things = chapters.Values.SelectMany(goals => goals).SelectMany(goal => goal.Split(' ').Skip(1))
            .Where(word => !int.TryParse(word, out _)).ToHashSet();
        // An animal counts as required when a goal names either the animal itself or its DNA,
        // which has the animal's name with "DNA" at the end.
        AssertNone(
        [
            .. chapters.Where(chapter => chapter.Value.Length != 3)
                .Select(chapter => $"chapter {chapter.Key} has {chapter.Value.Length} goals"),
            .. things.Where(thing => !Content.Rules.Instances.Exists(instance => instance.Name == thing))
                .Select(thing => $"a quest requires {thing}, which does not exist"),
            .. Assets.buildings.Where(thing => thing.isAnimal && !things.Contains(thing.name) && !things.Contains(thing.name + "DNA"))
                .Select(animal => $"no quest requires {animal.name}"),
        ]);
    }

    /// <summary>
    /// When a quest begins, the player may already have bought all land and upgraded everything that earlier levels allow. So quests about
    /// land and upgrades need what their own level unlocks.
    /// </summary>
    [Fact]
    public void Every_quest_can_be_done_at_its_level()
    {
        var problems = new List<string>();
        foreach (var (level, goals) in ReadChapters())
        {
            // CountUpgrades depends on Player.level, so it is called once for the level before and
            // once for the level itself. If two homes with four upgrades each were allowed before
            // and three are allowed now, the counts are 8 and 12. The goal "upgrade 4" is then
            // possible, but "upgrade 5" is not.
            Player.level = level - 1;
            var earlierUpgrades = CountUpgrades();
            Player.level = level;
            var newUpgrades = CountUpgrades() - earlierUpgrades;
            // AddRange runs the query at once, while Player.level still has the value of this
            // chapter. IsPossible relies on that.
            problems.AddRange(goals.Where(goal => !IsPossible(goal.Split(' '), newUpgrades))
                .Select(goal => $"some players cannot do \"{goal}\" at level {level}"));
        }
        AssertNone(problems);

        // A home starts at level 1, so one with the maxLevel 5 can be upgraded four times.
        int CountUpgrades() => Rules.GetAllInstancesOfModel("residency")
            .Sum(home => Ask(home, "constructionLimit").AsInt * (Ask(home, "maxLevel").AsInt - 1));

        // The goal is matched by its words, with the verb first. Clearing land is possible only
        // once, and only if a piece of land is unlocked at exactly this level, since earlier land
        // may be sold out. Goals with other verbs or another number of words are accepted without
        // a check.
        bool IsPossible(string[] goal, int newUpgrades) => goal switch
        {
            ["load", _] => IsUnlocked("caravansary"),
            ["buy", _] => IsUnlocked("tradeCenter"),
            ["clear", "1"] => Rules.GetAllInstancesOfModel("land").Any(land => Ask(land, "unlockLevel").AsInt == Player.level),
            ["clear", _] => false,
            ["upgrade", var number] => newUpgrades >= int.Parse(number),
            _ => true,
        };

        bool IsUnlocked(string thing) => Ask(thing, "unlockLevel").AsInt <= Player.level;
    }

    /// <summary>An attribute can depend on the level of the player and on that of the building.</summary>
    [Fact]
    public void Every_attribute_has_a_value_at_every_level()
    {
        var problems = new List<string>();
        // Player.level itself is the loop variable, because formulas read it there. Steps of seven
        // test the levels 1, 8, 15 and so on up to 57, and each is combined with the building
        // levels 1 to 3. This keeps the number of evaluations small but still crosses the whole
        // range.
        foreach (var instance in Content.Rules.Instances)
            foreach (var attribute in instance.Attributes)
                for (Player.level = 1; Player.level <= LastLevel; Player.level += 7)
                    for (var level = 1; level <= 3; level++)
                        try
                        {
                            // A failed assertion throws inside the try block. An attribute without
                            // a value and a formula that fails are thus both noted with their
                            // levels, and the loops go on.
                            Assert.True(Ask(instance.Name, attribute.Name, level).HasValue);
                        }
                        catch (Exception error)
                        {
                            problems.Add($"{instance.Name}.{attribute.Name}, levels {level} and {Player.level}: {error.Message}");
                        }
        AssertNone(problems);
    }

    /// <summary>
    /// From level 6 on, factories require people. The homes of the same level must have enough space for them, but at least one factory
    /// must require more people than homes without upgrades can hold.
    /// </summary>
    [Fact]
    public void Factories_require_enough_people_to_make_homes_and_upgrades_worthwhile()
    {
        // The parameter is the level of the homes. How many homes there may be depends on
        // Player.level, which the loop below must set first.
        int PeopleAt(int level) => Rules.GetAllInstancesOfModel("residency")
            .Sum(home => Ask(home, "constructionLimit").AsInt * Ask(home, "population", level).AsInt);

        var isUpgradeNeeded = false;
        foreach (var factory in Rules.GetAllInstancesOfModel("factory"))
        {
            Player.level = Ask(factory, "unlockLevel").AsInt;
            // Factories that open before level 6 or after the last level are left out, both from
            // the bounds and from the search for a factory that makes upgrades necessary.
            if (Player.level is < 6 or > LastLevel)
                continue;
            // The bounds are a third of what homes without upgrades hold and two thirds of what
            // homes of level 5 hold. With four homes for 30 people at level 1 and 90 at level 5,
            // they are 120 / 3 = 40 and 360 * 2 / 3 = 240. Both bounds are allowed values.
            var (asked, least, most) = (Ask(factory, "requiredPopulation").AsInt, PeopleAt(level: 1) / 3, PeopleAt(level: 5) * 2 / 3);
            Assert.True(asked >= least && asked <= most,
                $"{factory} requires {asked} people, but the homes of its level allow for {least} to {most}");
            // One such factory is enough for the final assertion, so the results are collected
            // over the loop instead of being asserted for each factory.
            isUpgradeNeeded |= Ask(factory, "requiredPopulation").AsInt > PeopleAt(level: 1);
        }
        Assert.True(isUpgradeNeeded);
    }

    /// <summary>A level can take two days of play. Players who get nothing new to build would stop.</summary>
    [Fact]
    public void Each_level_up_to_40_unlocks_a_building() => AssertNone(Enumerable.Range(2, 39)
        .Where(level => !Rules.GetAvailableBuildingsInLevel(level).Keys.Any(kind => Assets.GetBuilding(kind)!.visibleInLevelup))
        .Select(level => $"level {level} unlocks no building"));

    /// <summary>Compares the DNA of the animals, and the products that a laboratory makes from the same DNA.</summary>
    [Fact]
    public void Products_of_higher_levels_are_worth_at_least_as_much_as_earlier_ones()
    {
        // The order by level matters: GroupBy keeps it within each group, and the comparison of
        // neighbours below is meaningful only in that order.
        var goods = Rules.GetAllInstancesOfModel("product").Where(item => Ask(item, "isAvailableForFactories").AsInt == 1)
            .OrderBy(item => Ask(item, "unlockLevel").AsInt).ToList();
        // DNA forms one group. Products whose single ingredient is DNA are grouped by that
        // ingredient, and products with more ingredients are ignored. Within a group, each product
        // is compared with the next: the prices 10, 12, 11 give one problem, while equal prices
        // pass.
        AssertNone(goods.Where(item => item.EndsWith("DNA")).GroupBy(_ => "DNA")
            .Concat(goods.Where(item => Names(item, "requirements").ToList() is [var animal] && animal.EndsWith("DNA"))
                .GroupBy(item => Names(item, "requirements").Single()))
            .SelectMany(group => group.Zip(group.Skip(1)))
            .Where(pair => Ask(pair.Second, "price").AsInt < Ask(pair.First, "price").AsInt)
            .Select(pair => $"{pair.Second} is worth less than {pair.First}"));
    }

    [Fact]
    public void Every_tutorial_step_has_a_text_and_can_be_completed()
    {
        var steps = TrainingData.Load().traningSteps;
        var texts = new EnhancedCatalog(Content.Texts["en_US"].Data); // Other languages show the English text where they lack one.
        // A step of the type wait or task expects the player to act, so it must not be locked. A
        // key such as "bakery_unlock" contains the name of the thing whose unlock level must equal
        // the step's maxLevel. The value int.MaxValue means that the step has no last level, so
        // there is nothing to compare.
        AssertNone(
        [
            .. from step in steps
               where step.type is TrainingStep.Types.dialog or TrainingStep.Types.task && !texts.HasValueForKey(step.key)
               select $"{step.key} has no text",
            .. from step in steps
               where step is { type: TrainingStep.Types.wait or TrainingStep.Types.task, locked: true }
               select $"{step.key} locks the game although the player has to act",
            .. from step in steps
               where step.key.EndsWith("_unlock") && step.maxLevel != int.MaxValue
               let level = Ask(step.key[..^"_unlock".Length], "unlockLevel").AsInt
               where level != step.maxLevel
               select $"{step.key} waits for level {level}, but ends at level {step.maxLevel}",
        ]);
    }

    /// <summary>
    /// The cities of the simulated players are added to the folders on the disk. A player whose
    /// city has no folder therefore still gets a test case, and Union removes the names that occur
    /// in both.
    /// </summary>
    public static TheoryData<string> Cities =>
        [.. Directory.GetDirectories(Path.Combine(Folder, "Cities")).Select(Path.GetFileName).OfType<string>()
            .Union(Content.People.All.Select(player => player.City))];

    /// <summary>
    /// Each square of land is a platform or an extension. Floors may lie below buildings, but two floors or two buildings must not overlap.
    /// Some floors can float where the land is still for sale.
    /// </summary>
    [Theory]
    [MemberData(nameof(Cities))]
    public void Buildings_of_a_shipped_city_are_on_free_land_and_within_their_limits(string folder)
    {
        var city = Content.CreateOtherCity(folder);
        // The city of a simulated player has no level of its own.
        Player.level = File.Exists(Path.Combine(Folder, "Cities", folder, "owner.txt"))
            ? city.Level : Content.People.LevelOf(Content.People.All.Where(player => player.City == folder).Min(player => player.Xp));
        // These are the corners of the squares that can become land, each identified by its
        // smallest x and z.
        var map = Rules.EvaluateFormula("get_extension_positions").AsMap!.Values
            .Select(corner => (X: corner.AsMap!["x"].AsInt, Z: corner.AsMap["z"].AsInt)).ToHashSet();
        // The copy loses the squares that are still covered by an extension, while map keeps them
        // for the things that can float.
        var land = map.ToHashSet();
        // Remove does two jobs: it takes the square out of the free land, and it returns false if
        // the square is not there. So a second extension on the same square is reported too.
        // ToList must run the query here, because the buildings below are checked against the
        // reduced land.
        var problems = city.Obstacles.Where(extension => !land.Remove((extension.X, extension.Y)))
            .Select(extension => $"the extension at {extension.X}, {extension.Y} is outside of the free land").ToList();

        // The key contains the kind of layer, so a floor and a building can share a tile, but two
        // things of the same layer cannot.
        var taken = new Dictionary<(bool IsFloor, int X, int Z), string>();
        // The game adds a lighthouse to every city, so the data of a city does not contain it.
        for (var x = LightHouse.X; x < LightHouse.X + Ask("lighthouse", "tileX").AsInt; x++)
            for (var z = LightHouse.Z; z < LightHouse.Z + Ask("lighthouse", "tileY").AsInt; z++)
                taken[(false, x, z)] = "lighthouse";
        foreach (var thing in BuildingsOf(city))
        {
            var (name, assets) = (NameOf(thing), Assets.GetBuilding((MapElement.Type)thing.Type)!);
            var squares = assets.floatable ? map : land;
            // A thing covers the tiles from its position up to its size, without the end: at X = 6
            // with a tileX of 3, these are 6, 7 and 8. A square with its corner at 0 ends at 7, so
            // the tile 8 needs another square. Tiles that are not on land are reported once and
            // not entered in taken.
            for (var x = thing.X; x < thing.X + Ask(name, "tileX").AsInt; x++)
                for (var z = thing.Y; z < thing.Y + Ask(name, "tileY").AsInt; z++)
                    if (!squares.Any(corner => x - corner.X is >= 0 and < Square && z - corner.Z is >= 0 and < Square))
                        problems.Add($"{name} at {x}, {z} is not on land");
                    else if (!taken.TryAdd((assets.isFloor, x, z), name))
                        problems.Add($"{name} at {x}, {z} overlaps {taken[(assets.isFloor, x, z)]}");
            if (thing.Level > Ask(name, "maxLevel").AsInt)
                problems.Add($"{name} at {thing.X}, {thing.Y} has level {thing.Level}");
        }
        // Things of level 0 do not count towards the limit. A negative limit is not compared, and
        // the limit is the one for the Player.level set above.
        foreach (var kind in BuildingsOf(city).Where(thing => thing.Level > 0).GroupBy(NameOf))
            // A new city has plants that the player can buy only later.
            if (Ask(kind.Key, "constructionLimit").AsInt is var limit and >= 0 && kind.Count() > limit && folder != GameContent.NewCity)
                problems.Add($"the city has {kind.Count()} of {kind.Key}, but level {Player.level} allows {limit}");
        AssertNone(problems);
    }

    [Fact]
    public void Every_drawing_can_be_read()
    {
        var problems = new List<string>();
        void Note(LogEntry entry) => problems.Add(entry.Text);
        // Readers can also write a problem to the log instead of throwing. The handler must be in
        // place before the motions are read, or their messages would be missed.
        Log.Written += Note;
        var art = Path.Combine(Folder, "Art");
        var motions = MotionLibrary.Read(Path.Combine(art, "motions.txt"));
        ReadAll(new SkeletonSheet(Path.Combine(art, "Map"), motions));
        ReadAll(new SkeletonSheet(Path.Combine(art, "Overlay"), motions));
        ReadAll(new SpriteSheet(Path.Combine(art, "Gui")));
        // The handler is removed before the assertion, which may throw, so that messages from
        // other tests do not reach this list.
        Log.Written -= Note;
        AssertNone(problems);

        // Asking for a drawing by name makes the folder read it. An exception is noted with the
        // folder and the name, and the remaining drawings are still read.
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
    public void Every_map_element_and_every_item_has_a_drawing()
    {
        var (things, icons) =
            (new SpriteSheet(Path.Combine(Folder, "Art", "Map")).Names, new SpriteSheet(Path.Combine(Folder, "Art", "Gui")).Names);
        // The drawings of elements with the numbers 1001 to 1099 have the prefix "char-". The slot
        // of an animal is searched with the line break before it, so that it is found only at the
        // start of a line. Animals without a .solid file are not examined for it.
        AssertNone(
        [
            .. kinds.Select(kind => (int)kind is > 1000 and < 1100 ? $"char-{kind}" : kind.ToString()).Except(things)
                .Select(kind => $"{kind} has no drawing in Art/Map"),
            .. items.Select(item => item.ToString()).Except(icons).Select(item => $"{item} has no drawing in Art/Gui"),
            .. from animal in Assets.buildings
               let home = Path.Combine(Folder, "Art", "Map", animal.name + ".solid")
               where animal.isAnimal && File.Exists(home) && !File.ReadAllText(home).Contains("\nslot animal ")
               select $"{animal.name} is not animated, because its drawing in Art/Map has no slot \"animal\"",
        ]);
    }

    /// <summary>The player must see in the city that a building was unlocked or upgraded.</summary>
    /// <remarks>Only the trade center always looks the same. Its animation shows whether it is unlocked.</remarks>
    [Fact]
    public void Every_upgrade_changes_the_look_of_its_building()
    {
        // Only the pictures in the slots are compared, so the figures need no motions.
        var drawings = new SkeletonSheet(Path.Combine(Folder, "Art", "Map"), MotionLibrary.Empty);
        var problems = new List<string>();
        foreach (var thing in Assets.buildings.Where(thing => thing.type != MapElement.Type.tradeCenter))
        {
            // The list of old pictures starts empty, so the first look of a building with slots
            // has nothing to equal and is not reported.
            var (figure, old) = (new Skeleton(drawings.Get(thing.name)!), Array.Empty<Sprite?>());
            // SetSkin returns whether the skin exists, and so decides where to start. With a skin
            // "level-0" and three levels, the looks 0 to 3 are compared in three pairs; without
            // it, level 1 is the first look and two pairs remain.
            for (var level = figure.SetSkin("level-0") ? 0 : 1; level <= thing.numLevels; level++)
            {
                figure.SetSkin($"level-{level}");
                Sprite?[] look = [.. figure.Slots.Select(slot => slot.Picture)];
                if (look.SequenceEqual(old))
                    problems.Add($"{thing.name} looks the same at the levels {level - 1} and {level}");
                old = look;
            }
        }
        AssertNone(problems);
    }

    /// <summary>
    /// The game's code contains the full name of a drawing, or creates the name from one of the prefixes and suffixes below.
    /// </summary>
    [Fact]
    public void Every_drawing_is_used()
    {
        // A name counts as used when it occurs as a string in the game's code or is the name of a
        // map element or an item.
        var named = GameCode.Strings().Concat(kinds.Select(kind => kind.ToString())).Concat(items.Select(item => item.ToString()))
            .ToHashSet();
        AssertNone(from folder in new[] { "Map", "Overlay", "Gui" }
                   from name in new SpriteSheet(Path.Combine(Folder, "Art", folder)).Names
                   where !named.Contains(name) && !CompositeName().IsMatch(name)
                   select $"the drawing {folder}/{name} is not used");
    }

    /// <summary>
    /// The first two groups match the beginning of a name and the last one its end. A name that
    /// matches is accepted without a search for the code that composes it, so a new kind of
    /// composed name needs its prefix or suffix here.
    /// </summary>
    [GeneratedRegex("^(char|achievement|league|pack|button|Order-Bubble-Character)-|^(covers|floorGlow|Icon_)|(Req|-sensored)$")]
    private static partial Regex CompositeName();

    [Fact]
    public void Every_sound_exists_and_is_used()
    {
        var book = new SoundBook(Path.Combine(Folder, "Sounds"));
        // The sounds for collecting and producing are required only of factories. For the other
        // buildings, only the sound of their selection is looked up.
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
            .. from step in TrainingData.Load().traningSteps
                where step.onFinishedSFX != "" select (step.key, $"others/{step.onFinishedSFX}"),
        ];
        // Checks both directions: a wanted sound must exist, and a sound in the folder must be
        // wanted by someone. The user is kept beside each sound so that the message can say where
        // a wrong name stands.
        AssertNone(
        [
            .. from use in wanted
                where !book.Names.Contains(use.Sound) select $"{use.User} uses the sound {use.Sound}, which does not exist",
            .. from sound in book.Names.Except(wanted.Select(use => use.Sound)) select $"the sound {sound} is not used",
        ]);
    }

    /// <summary>The game amplifies its sounds, so a higher peak would be distorted.</summary>
    [Fact]
    public void No_sound_is_silent_or_too_loud()
    {
        var book = new SoundBook(Path.Combine(Folder, "Sounds"));
        // A name such as "others/tap" is split into folder and sound for Find. Clips that have a
        // Perform are exempt from the check of the peak. A peak of 0 means silence, and 0.501
        // itself is still allowed.
        AssertNone(
            from name in book.Names
            let clip = book.Find(name.Split('/')[0], name.Split('/')[1])
            where clip.Perform == null && clip.Peak is 0 or > 0.501f
            select $"{name} has the peak {clip.Peak}");
    }

    /// <summary>
    /// Elements without a .solid file are skipped. The first line that begins with "size " must
    /// give the same width and depth in tiles as the rules, for example "size 2 3". A file without
    /// such a line makes First throw.
    /// </summary>
    [Fact]
    public void Drawings_have_the_size_that_the_rules_define() => AssertNone(
        from kind in kinds
        let path = Path.Combine(Folder, "Art", "Map", kind + ".solid")
        where File.Exists(path)
        let size = File.ReadLines(path).First(line => line.StartsWith("size "))
        let expected = $"size {Ask(kind.ToString(), "tileX").AsInt} {Ask(kind.ToString(), "tileY").AsInt}"
        where size.Trim() != expected
        select $"{kind}.solid has \"{size}\" instead of \"{expected}\"");

    /// <summary>Otherwise players would try to harvest crops that are not ripe.</summary>
    [Fact]
    public void Each_growth_stage_of_a_crop_looks_different()
    {
        // Each entry holds the skins in which one slot is visible: "slot leaf skin=a-1,a-2" gives
        // the list a-1, a-2. Slots without "skin=" look the same in every stage and cannot tell
        // two stages apart.
        var skins = Directory.GetFiles(Path.Combine(Folder, "Art", "Map"), "*.solid").SelectMany(File.ReadLines)
            .Where(line => line.StartsWith("slot ") && line.Contains("skin="))
            .Select(line => line.Split("skin=")[1].Split(' ')[0].Split(',')).ToList();
        var crops = Assets.buildings.Where(farm => farm.menuType == MenuTabs.Food)
            .SelectMany(farm => Names(farm.name, "availableProducts")).ToList();
        // Without crops, the query below would find no problem and the test would pass without
        // having checked anything.
        Assert.NotEmpty(crops);
        // The stages of a crop are its name with -1, -2 and -3, and finally the plain name. Two
        // neighbours look alike if each slot shows both or neither. With the lists [carrot-1] and
        // [carrot-2, carrot-3], the first pair differs, but the second is reported. A stage that
        // occurs in no slot is reported as well.
        AssertNone(from crop in crops
                   from step in (string[][])[[crop + "-1", crop + "-2"], [crop + "-2", crop + "-3"], [crop + "-3", crop]]
                   where skins.All(shown => shown.Contains(step[0]) == shown.Contains(step[1]))
                       || step.Any(stage => !skins.Exists(shown => shown.Contains(stage)))
                   select $"{step[0]} looks like {step[1]}, or one of them has no drawing");
    }

    /// <summary>The game refuses data with more than 64 nested records.</summary>
    [Fact]
    public void The_rules_can_be_sent_to_the_game()
    {
        // The city is encoded and decoded again with its scripts, so nesting that is too deep
        // would fail here. The comparison of the counts shows that no instance is lost on the way.
        var received = ThriftCodec.FromBytes<LoadData>(ThriftCodec.ToBytes(Content.AddScripts(Content.CreateCity())));
        Assert.Equal(Content.Rules.Instances.Count, received.ScriptAST!.Instances.Count);
    }

    /// <summary>Returns the goals of the quests for each level of the player, such as "collect 3 carrot".</summary>
    static Dictionary<int, string[]> ReadChapters() => Regex.Matches(Content.Program, "^    ([0-9]+): \"(.*)\",$", RegexOptions.Multiline)
        .ToDictionary(line => int.Parse(line.Groups[1].Value), line => line.Groups[2].Value.Split(", "));

    /// <summary>
    /// Factories and ports keep their position, type and level in BaseData, while the other lists
    /// hold this data directly. Obstacles are not included, because the test of the cities treats
    /// them as land that is still covered.
    /// </summary>
    static IEnumerable<BuildingData> BuildingsOf(LoadData city) =>
    [
        .. city.Supports, .. city.Residents, .. city.Decorations,
        .. city.Factories.Select(factory => factory.BaseData), .. city.Ports.Select(port => port.BaseData),
    ];

    /// <summary>
    /// The name of the enum value is also the name of the instance in the rules, so the result can
    /// be passed to Ask.
    /// </summary>
    static string NameOf(BuildingData thing) => ((MapElement.Type)thing.Type).ToString();

    static bool HasRules(Enum kind) => Content.Rules.Instances.Exists(instance => instance.Name == kind.ToString());

    /// <summary>Returns the names in a list. Its entries are names or amounts of an item.</summary>
    IEnumerable<string> Names(string instance, string list) =>
        Ask(instance, list).AsMap!.Values.Select(entry => entry.AsMap is { } amount ? amount["name"].AsString : entry.AsString);

    /// <summary>
    /// Evaluates an attribute in a new context, so that no argument remains from an earlier
    /// question. The level given here is that of the building; a formula that depends on the player
    /// reads Player.level instead.
    /// </summary>
    Variant Ask(string instance, string attribute, int level = 1)
    {
        var question = new Scripting.ExecutionContext(instance, new TestMapElement { level = level });
        // Formulas can refer to these arguments, so each gets a value here. Most grow with the
        // level: level 3 gives an interactCount of 60 and a coopPoint of 900. Both discounts are
        // 0, so they do not lower a price that a test compares.
        question.Arguments["level"] = new(level);
        question.Arguments["interactCount"] = new(level * 20);
        question.Arguments["tribeLevel"] = question.Arguments["phase"] = new(level);
        question.Arguments["coopPoint"] = new(level * 300);
        question.Arguments["localRank"] = question.Arguments["totalShipMembers"] = new(level);
        question.Arguments["globalDiscount"] = question.Arguments["discountAmount"] = new(0);
        question.Arguments["product_price"] = question.Arguments["count"] = new(10);
        return Rules.GetVariable("@" + attribute, question);
    }

    /// <summary>
    /// The sequence is run twice, once by Any and once by Join, which is evaluated even if there is
    /// no problem. A lazy query must therefore give the same result both times, and Player.level
    /// must not change before this call.
    /// </summary>
    static void AssertNone(IEnumerable<string> problems) => Assert.True(!problems.Any(), string.Join('\n', problems));
}
