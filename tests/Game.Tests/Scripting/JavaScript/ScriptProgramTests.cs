/*
 * Checks the way of a script program from the server to the game: ScriptProgram.Pack encrypts it,
 * JsScriptDecryptor decrypts it with the key from the app configuration, and JsScriptLocalCache
 * stores the latest one on disk. The first test also runs the shipped program and compares its
 * answers. The tests share the configuration of the current session, which the constructor fills
 * with a test key after the base class has created the session.
 */
using Pellorin.LocalServer;

namespace Pellorin.Scripting;

public class ScriptProgramTests : JsScriptTest
{
    /// <summary>
    /// The key has 32 characters and contains letters, so changing it to upper case gives a
    /// different key of the same length.
    /// </summary>
    const string Key = "0123456789abcdefghijklmnopqrstuv";

    static AppConfig Config => AppController.instance!.appConfig;

    public ScriptProgramTests() => Config.js_script_key = Config.js_script_cache_key = Key;

    [Fact]
    public void The_shipped_program_answers_every_call_of_the_game()
    {
        // The program goes through encryption and decryption before it is installed, so this also
        // covers a program of real size and content.
        var reply = ScriptProgram.Pack(GameContent.ReadProgram(new Platform().ContentFolder), Key);
        Install(JsScriptDecryptor.Decrypt(reply.JsScript, reply.JsScriptIV)!);

        // The calls run in this order in one program, so a call can affect the answers of later
        // ones. Each answer below belongs to the call at the same position; keep both lists in
        // step when adding a call.
        string[] calls =
        [
            "Tests.ResourceCountMultiplier.getResourceCountMultiplier()", "init()",
            "Player.networkEventAdded({ Type: 'OnMove', Timestamp: 1, Parameters: {}, SequenceNumber: 1 })", "Player.levelUp(2)",
            "TutorialController.isEnabled()", "TutorialController.canOldTutorialStart()", "TutorialController.heartbeat()",
            "TutorialController.touchDown()", "TutorialController.touchUp()", "TutorialController.stepActionFinishedForToken('t')",
            "QuestController.isQuestButtonVisible()", "QuestController.getAllQuestIds()", "QuestController.getAllQuestIdsToShow()",
            "QuestController.getAllQuestIdsWithState('Done')", "QuestController.getAllVisibleQuestIdsWithState('Done')",
            "QuestController.getAllQuestIdsWithStateAndType('Done', 'TimedQuest')", "QuestController.getCafebazaarInitialQuestId()",
            "QuestController.cafebazaarEventMetadataKey()", "QuestController.checkExpiry()",
            "Shop.ShopController.getTabsVisibilityStates()", "Shop.ShopController.inSpecialSelling()",
            "Shop.ShopController.bonusArrivalTime()", "Shop.ShopController.bonusDeadline()", "Shop.ShopController.consumeFinished('p')",
            "Shop.Packs.getPackSetWithProperDiscount('default').length",
            "Analytics.AnalyticsController.smartlookRecordSessionEnabled()", "InviteFriendsController.getInviteFriends()",
        ];
        // A call without a result gives "null". A call that fails gives its error message instead,
        // which then shows up as a difference in the list.
        Assert.Equal(
            [
                "1", "null", "null", "null", "false", "true", "null", "null", "null", "null", "false", "[]", "[]", "[]", "[]", "[]",
                "\"\"", "\"\"",
                "null", "[true,true,true,false]", "false", "0", "0", "null", "6", "false", "[5000,12000]",
            ],
            calls.Select(Outcome));
    }

    [Fact]
    public void Only_the_right_key_decrypts_a_script_program()
    {
        LoadData first = ScriptProgram.Pack("متن", Key), second = ScriptProgram.Pack("متن", Key);

        // The IV is hexadecimal text and is accepted in lower case too.
        Assert.Equal("متن", JsScriptDecryptor.Decrypt(first.JsScript, first.JsScriptIV!.ToLowerInvariant()));
        // The hash depends on the content, so it is equal for equal programs. The encrypted data
        // differs each time, so it cannot be used to tell whether a program has changed.
        Assert.Equal(first.JsScriptHash, second.JsScriptHash);
        Assert.NotEqual(first.JsScript, second.JsScript);
        Assert.Throws<FormatException>(() => JsScriptDecryptor.Decrypt(first.JsScript, "0a0"));
        Assert.Null(JsScriptDecryptor.Decrypt(first.JsScript, ""));
        // Missing data is noticed before the IV is parsed: the same malformed IV, with its odd
        // number of digits, throws in the call with data above.
        Assert.Null(JsScriptDecryptor.Decrypt([], "0a0"));

        Config.js_script_key = Key.ToUpperInvariant();
        Assert.ThrowsAny<Exception>(() => JsScriptDecryptor.Decrypt(first.JsScript, first.JsScriptIV));
        Config.js_script_key = "";
        Assert.Contains("js_script_key",
            Assert.Throws<ArgumentException>(() => JsScriptDecryptor.Decrypt(first.JsScript, first.JsScriptIV)).Message);
    }

    [Fact]
    public void The_cache_keeps_only_the_latest_program()
    {
        Assert.Equal((null, null), JsScriptLocalCache.GetLatestScript());

        JsScriptLocalCache.SaveScript("one", "a1");
        JsScriptLocalCache.SaveScript("two", "b2");

        // Mind the order: SaveScript takes the program first and then its hash, but
        // GetLatestScript returns the hash first.
        Assert.Equal(("b2", "two"), JsScriptLocalCache.GetLatestScript());
        // A program is stored as two files named after its hash. Saving "b2" has removed both
        // files of "a1".
        Assert.Equal(["b2.iv", "b2.script"], Files());
        Assert.DoesNotContain("two", File.ReadAllText(Path.Combine(Folder, "b2.script")));

        JsScriptLocalCache.SaveScript("three", "../c3"); // This hash is not a valid file name, so the program is not cached.
        Assert.Equal("b2", JsScriptLocalCache.GetLatestScriptHashIfExists());

        JsScriptLocalCache.DeleteAllCachedScripts();
        // The folder itself has to remain, because listing the files of a missing folder would
        // throw.
        Assert.Empty(Files());
        Assert.Null(JsScriptLocalCache.GetLatestScriptHashIfExists());
    }

    /// <summary>
    /// Damage to either one of the two files is enough. Asking for the hash then gives null, as for
    /// an empty cache, while reading the program throws, so a caller should ask for the hash first.
    /// </summary>
    [Theory]
    [InlineData("a1.script")]
    [InlineData("a1.iv")]
    public void A_damaged_cache_counts_as_empty_at_login(string file)
    {
        JsScriptLocalCache.SaveScript("one", "a1");
        File.WriteAllBytes(Path.Combine(Folder, file), [1, 2, 3]);

        Assert.Null(JsScriptLocalCache.GetLatestScriptHashIfExists());
        Assert.ThrowsAny<Exception>(() => JsScriptLocalCache.GetLatestScript());
    }

    static string Folder => Path.Combine(App.Platform.DataFolder, "Script2");

    /// <summary>
    /// Sorted, because GetFiles does not guarantee an order.
    /// </summary>
    static IEnumerable<string> Files() => Directory.GetFiles(Folder).Select(file => Path.GetFileName(file)).Order();
}
