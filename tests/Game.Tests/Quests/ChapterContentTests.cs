/*
 * Runs the real script program in a JavaScript interpreter next to a GameServer, and checks that
 * both agree on quest progress and rewards. The constructor defines the functions and objects that
 * the script expects from the game, backed by the server's clock, the account and the fields of
 * this class. ReportEvent sends an event to both sides, AdvanceGoal picks one that fits a goal,
 * and Collect compares the payments. Level, buildings and saved progress must stay in step on both
 * sides, or the comparison means nothing.
 */
using Pellorin.LocalServer;

namespace Pellorin.Quests;

/// <summary>Plays all quest chapters in the script program as the game runs it, while a server processes the same events.</summary>
public sealed class ChapterContentTests
{
    /// <summary>
    /// Chapter n opens at level n, so this is also the last level that brings a chapter.
    /// </summary>
    const int LastChapter = 60;

    /// <summary>
    /// Loaded once for all tests, while the server, the account and the interpreter are new for
    /// each test.
    /// </summary>
    static readonly GameContent content = new(new Engine.Platform().ContentFolder);

    readonly GameServer server = new(content);
    readonly Account account;
    readonly JsInterpreter game = new(TimeSpan.FromSeconds(10));
    /// <summary>
    /// Both are keyed by type: the buildings that the script can count, and the amounts the game
    /// has given since Collect last cleared them.
    /// </summary>
    readonly Dictionary<int, int> buildings = [], rewards = [];
    /// <summary>
    /// The number only counts down, so every building id made from it is negative and unique within
    /// a test.
    /// </summary>
    int level = 1, number;

    public ChapterContentTests()
    {
        account = server.Register();
        // With so little experience, the player's level rises only when the test raises it.
        (account.Player.Level, account.Player.Xp) = (level, -1_000_000);
        (account.Player.Factories, account.Player.Residents, account.Player.Supports) = ([], [], []);
        server.LogIn(account, null);

        game.DefineFunction("_timestamp", () => server.Now);
        // The script reads its saved progress straight from the account, so a test can prepare
        // progress by writing to these settings.
        game.DefineFunction("_getMetadata", (string key) => account.Player.SettingsData.SettingsData[key]);
        // Joins the key and its arguments instead of translating them, so that tests can read the
        // numbers, as in "quest_progress 2 2".
        game.DefineFunction("_localize", (string key, string[] arguments) => string.Join(' ', [key, .. arguments]));
        game.DefineFunction("level", () => level);
        game.DefineFunction("count", (int type) => buildings.GetValueOrDefault(type));
        game.DefineFunction("give", (int type, int amount) => { rewards[type] = rewards.GetValueOrDefault(type) + amount; });
        game.Evaluate("""
            const _env = "client", _emitEvent = () => {}, _game = { getProductType: () => ({ factory: 0 }), getBuilding: () => ({ level: 2 }) };
            const _player = { get level() { return level(); }, buildingCount: { Count: type => count(type) }, AddResource: item => give(item.type, item.value) };
            """ + content.Program);
        game.Evaluate("QuestController.init()");
    }

    [Fact]
    public void Every_chapter_can_be_completed_and_pays_the_same_in_game_and_server()
    {
        // RaiseLevel runs after each chapter, so the loop ends with the level at 61 and the last
        // chapter collected.
        for (; level <= LastChapter; RaiseLevel())
        {
            foreach (var index in Enumerable.Range(0, 3))
            {
                var id = $"chapter{level}_{index + 1}";
                for (var i = 0; StateOf(id) == "InProgress"; i++)
                {
                    // A goal that does not react to its events fails here with its name instead of
                    // looping forever.
                    Assert.True(i < 40, $"{id} cannot be completed");
                    AdvanceGoal(index);
                }
                Collect(id);
            }
            // The chapter has a reward of its own, which is ready only after its three quests are
            // collected.
            Collect("chapter" + level);
            // Until the next level, no quest of this or a later chapter may be shown.
            Assert.Equal("[]", Ask("QuestController.getAllQuestIdsToShow().filter(id => id.startsWith('chapter'))"));
        }
        Assert.Equal("Done", StateOf("chapter" + LastChapter));
    }

    /// <summary>
    /// Saved progress is kept, but limited to the number that the new goal requires. Buildings that already exist count, too.
    /// </summary>
    [Fact]
    public void A_chapter_can_change_while_it_is_in_progress()
    {
        // The saved 3 carrots are cut to the 2 now required. The hut counts although 0 was saved,
        // because one exists. Serving keeps its 1 of 5, and the added fourth goal starts at 0.
        // Four goals give five entries, the last one for the chapter as a whole.
        account.Player.SettingsData.SettingsData["quests"] = """{"chapters":{"1":{"counts":[3,0,1],"collected":[]}},"next":2}""";
        buildings[(int)MapElement.Type.smallHut] = 1;
        // Calling init again makes the script read the progress saved above against the changed
        // goals.
        game.Evaluate("Chapters[1] = 'collect 2 carrot, build smallHut, serve 5, load 4'; QuestController.init()");
        Assert.Equal("""["2 2","1 1","1 5","0 4","0 4"]""",
            Ask("QuestController.chapter(1).map(quest => quest.getProgressText().replace('quest_progress ', ''))"));
    }

    /// <summary>If no quest is listed, the screen says that the next level brings new ones.</summary>
    [Theory]
    [InlineData(25, 9, 0)]
    [InlineData(23, 9, 1)]
    [InlineData(-1, 9, 1)]
    [InlineData(25, LastChapter + 1, 1)]
    public void A_tournament_that_is_days_away_is_not_listed_if_all_other_quests_are_done_until_the_last_level(
        int hoursToTournament, int nextChapter, int listed)
    {
        // Sets the clock to the given number of hours before the start of week 3000, with the
        // tournament of week 2999 already collected. At 25 hours nothing is listed, at 23 hours or
        // one hour after the start the tournament is. Once the next chapter would be 61, it is
        // listed even at 25 hours.
        Assert.Equal($"{listed}", Ask($$"""
            (_timestamp = () => 3000 * WEEK - {{hoursToTournament}} * 3600,
                QuestController.progress = { chapters: {}, next: {{nextChapter}}, tournament: { week: 2999, isCollected: true } },
                QuestController.getAllQuestIdsToShow().length)
            """));
    }

    /// <summary>A chapter opens at its level, so the player must not have to wait for a later level to reach its goals.</summary>
    [Fact]
    public void Every_chapter_requires_only_what_its_level_offers()
    {
        // Problems are collected rather than asserted one by one, so a single run reports all of
        // them.
        var problems = new List<string>();
        var pictures = new SpriteSheet(Path.Combine(new Engine.Platform().ContentFolder, "Art", "Gui")).Names.ToHashSet();
        // The account's own level is the loop variable, so the questions to the account below are
        // asked at the level of the chapter.
        for (account.Player.Level = 1; account.Player.Level <= LastChapter; account.Player.Level++)
            for (var index = 0; index < 3; index++)
            {
                var goal = game.Evaluate($"new Goal(Chapters[{account.Player.Level}].split(',')[{index}])");
                var name = $"chapter {account.Player.Level}: {goal["kind"]} {goal["thing"]}";
                // Some goals name no particular thing, and for those there is nothing to unlock or
                // build.
                if (!goal["thing"].IsUndefined)
                {
                    var thing = goal["thing"].ToString();
                    // Having the thing unlocked is not enough for a build goal: if it asks for 3
                    // and the limit at this level is 2, the player would be stuck.
                    if (account.Ask("unlockLevel", thing).AsInt > account.Player.Level)
                        problems.Add(name + " is not unlocked");
                    if (goal["kind"].ToString() == "build" && account.Ask("constructionLimit", thing).AsInt < goal["number"].AsInt())
                        problems.Add(name + " cannot be built so often");
                }
                var hint = game.Evaluate($"new Goal(Chapters[{account.Player.Level}].split(',')[{index}]).hint()");
                // A hint without an icon, or with one that is not a string, needs no picture.
                if (hint["hintIcon"] is { IsString: true } icon && !pictures.Contains(icon.ToString()))
                    problems.Add($"{name} has no picture {icon}");
                // The first key comes from the kind, such as quest_build. The hint text may be
                // empty and then needs no translation.
                string[] keys = ["quest_" + goal["kind"], hint["hintText"].ToString()];
                problems.AddRange(from language in new[] { "fa_IR", "en_US" }
                                  from key in keys
                                  where key != "" && !new EnhancedCatalog(content.Texts[language].Data).HasValueForKey(key)
                                  select $"{name} has no text {key} in {language}");
            }
        Assert.True(problems.Count == 0, string.Join('\n', problems));
    }

    /// <summary>Reports an event that advances the given goal of the current chapter.</summary>
    void AdvanceGoal(int index)
    {
        // A chapter is one text with its goals separated by commas, such as "collect 2 carrot,
        // build smallHut", so the index selects a part of it.
        var goal = game.Evaluate($"new Goal(Chapters[{level}].split(',')[{index}])");
        var (kind, thing, rule) = (goal["kind"].ToString(), goal["thing"].ToString(), goal["rule"]);
        var parameters = new Dictionary<string, string>
        {
            ["buildingId"] = (--number).ToString(), ["x"] = "0", ["y"] = "0", ["variation"] = "30",
        };
        // The rule names the parameter that carries the thing. Without such a name, the kind of
        // goal decides which building the event must mention.
        if (!rule["of"].IsUndefined)
            parameters[rule["of"].ToString()] = thing;
        else
            parameters["building"] = kind switch { "clear" => "extension", "decorate" => "legoRed0", _ => "smallHut" };
        if (!rule["pieces"].IsUndefined)
            parameters[rule["pieces"].ToString()] = "2";
        // The server must know the building that is upgraded, so one is added under the id just
        // used in the event.
        if (kind == "upgrade")
            account.Player.Residents.Add(new() { Id = number, Type = (int)MapElement.Type.smallHut, Level = 1 });
        // Build goals go by the number of existing buildings, so the count must rise before the
        // event is reported.
        if (kind == "build")
            buildings[(int)MapElement.GetType(thing)] = buildings.GetValueOrDefault((int)MapElement.GetType(thing)) + 1;
        ReportEvent(rule["event"].ToString(), parameters);
    }

    void Collect(string id)
    {
        Assert.Equal("RewardReady", StateOf(id));
        rewards.Clear();
        game.Evaluate($"QuestController.collectReward('{id}')");
        Assert.NotEmpty(rewards);
        // Taken after the game has paid but before the server hears of it, so it holds the
        // server's amounts without the reward. It covers just the types that the game gave.
        var before = rewards.Keys.ToDictionary(type => type, Owned);
        ReportEvent("OnQuestRewardCollected", new() { ["questId"] = id });
        // The repeated request must pay nothing, neither in the game nor on the server.
        ReportEvent("OnQuestRewardCollected", new() { ["questId"] = id });
        // What the account gained must equal what the game gave. If the server also paid for the
        // repeated event, the gain would be too large.
        Assert.Equal(rewards, before.ToDictionary(item => item.Key, item => Owned(item.Key) - item.Value));
        // Compared as text, so the saved JSON must match the script's progress down to the order
        // of its keys.
        Assert.Equal(Ask("QuestController.progress"), account.Player.SettingsData.SettingsData["quests"]);
    }

    /// <summary>
    /// Money and gems have properties of their own, while other types lie in the storage, where a
    /// missing entry means 0.
    /// </summary>
    int Owned(int type) => (Resource.Type)type switch
    {
        Resource.Type.money => account.Player.Money,
        Resource.Type.gem => account.Player.Pearl,
        _ => account.Player.Storage.GetValueOrDefault(type),
    };

    void RaiseLevel()
    {
        // The account and the field change together before either side is told, because the script
        // reads its level from the field.
        account.Player.Level = ++level;
        ReportToServer("OnLevelUp", []);
        game.Evaluate($"Player.levelUp({level})");
    }

    void ReportEvent(string name, Dictionary<string, string> parameters)
    {
        // The event as JSON is also a valid JavaScript expression, so it can stand directly as the
        // argument.
        game.Evaluate($"Player.networkEventAdded({System.Text.Json.JsonSerializer.Serialize(new { Type = name, Timestamp = server.Now, Parameters = parameters })})");
        ReportToServer(name, parameters);
    }

    void ReportToServer(string name, Dictionary<string, string> parameters) => server.ApplyEvents(account, new()
    {
        Events = [new()
        {
            // Continues from the last number recorded for the account.
            Type = name, Timestamp = server.Now, Parameters = parameters, SequenceNumber = account.Player.LastSequenceNumber + 1,
        }],
    });

    string StateOf(string id) => game.Evaluate($"QuestController.getQuest('{id}').getState()").ToString();

    /// <summary>
    /// Returns the value as JSON text, so that lists and objects can be compared with plain
    /// strings.
    /// </summary>
    string Ask(string expression) => game.Evaluate($"JSON.stringify({expression})").ToString();
}
