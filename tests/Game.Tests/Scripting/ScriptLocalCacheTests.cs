/*
 * Checks how ScriptLocalCache keeps rules on disk, in a file that is named after their hash, and
 * what it answers if that file is missing, damaged or impossible to write. The constructor
 * restarts the app with the same data folder and loads a scene with an AppController, and then the
 * tests save, read and tamper with the folder directly.
 */
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Scripting;

public class ScriptLocalCacheTests : GameTest
{
    static string Folder => Path.Combine(App.Platform.DataFolder, "Script");

    public ScriptLocalCacheTests()
    {
        App.Start(new Platform { DataFolder = App.Platform.DataFolder });
        App.Scenes.Register("test", () => [new SceneObject("Session") { new Localization(), new AppController() }]);
        App.Scenes.Load("test");
        App.Frame();
    }

    [Fact]
    public void The_cache_keeps_only_the_latest_rules()
    {
        Assert.Equal((null, null), ScriptLocalCache.GetLatestScript());
        Directory.CreateDirectory(Folder);
        // Saving must remove this unrelated script file as well as the older a1.
        File.WriteAllText(Path.Combine(Folder, "stray.script"), "");
        ScriptLocalCache.SaveScript(NewRules("8.9"), "a1");
        ScriptLocalCache.SaveScript(NewRules("9.1").Constant("A", 1), "b2");

        var (hash, script) = ScriptLocalCache.GetLatestScript();
        Assert.Equal(("b2", "9.1", "A"), (hash, script!.Version, script.Constants[0].Name));
        Assert.Same(script, ScriptLocalCache.GetLatestScript().Script); // The file is read only once.
        Assert.Equal(["b2.script"], Directory.GetFiles(Folder).Select(file => Path.GetFileName(file)));
        if (!OperatingSystem.IsWindows()) // The rules contain the secret of the local server.
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(Folder, "b2.script")));

        ScriptLocalCache.DeleteAllCachedScripts();
        Assert.Empty(Directory.GetFiles(Folder));
        Assert.Null(ScriptLocalCache.GetLatestScriptHashIfExists());
    }

    [Fact]
    public void Rules_whose_hash_is_not_a_valid_file_name_are_not_cached()
    {
        // From the folder Script, this path would lead to a1.script in the data folder above it,
        // which is where the test looks for a file.
        ScriptLocalCache.SaveScript(NewRules(), "x/../../a1");
        Assert.Equal((null, null), ScriptLocalCache.GetLatestScript());
        Assert.False(File.Exists(Path.Combine(App.Platform.DataFolder, "a1.script")));
    }

    [Fact]
    public void Without_write_access_the_game_works_without_cached_rules()
    {
        ScriptLocalCache.SaveScript(NewRules(), "a1");
        Directory.Delete(Folder, recursive: true);
        // A file in the place of the folder makes it impossible to create the folder, so saving
        // fails. SaveScript must not throw, and the earlier rules a1 must not be returned either.
        File.WriteAllText(Folder, "in the way");

        ScriptLocalCache.SaveScript(NewRules(), "b2");

        Assert.Equal((null, null), ScriptLocalCache.GetLatestScript());
        File.Delete(Folder);
    }

    [Fact]
    public void A_damaged_cache_counts_as_empty_at_login()
    {
        ScriptLocalCache.SaveScript(NewRules(), "a1");
        File.WriteAllBytes(Path.Combine(Folder, "a1.script"), [1, 2, 3]);
        // The hash is null for a damaged file, while reading the rules themselves throws.
        Assert.Null(ScriptLocalCache.GetLatestScriptHashIfExists());
        Assert.ThrowsAny<Exception>(() => ScriptLocalCache.GetLatestScript());

        // A blank hash counts as no cache, so the damaged file no longer causes an exception.
        UserPrefs.SetString(UserPrefs.prefKey.latest_script_hash, "  ");
        Assert.Equal((null, null), ScriptLocalCache.GetLatestScript());
    }
}
