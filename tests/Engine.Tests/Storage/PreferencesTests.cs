namespace Pellorin.Engine.Tests;

public sealed class PreferencesTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pellorin-preferences-").FullName;

    string FilePath => Path.Combine(folder, "preferences.json");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_change_is_on_disk_when_the_call_returns()
    {
        var preferences = new Preferences(folder);
        preferences.SetText("name", "سلام \"dear\"\n\U0001F600");
        preferences.SetNumber("runs", -3);
        preferences.SetText("gone", "x");
        preferences.Remove("gone");

        var reopened = new Preferences(folder);
        Assert.Equal("سلام \"dear\"\n\U0001F600", reopened.GetText("name"));
        Assert.Equal(-3, reopened.GetNumber("runs"));
        Assert.False(reopened.Has("gone"));
        Assert.Equal(["preferences.json"], Directory.GetFiles(folder).Select(Path.GetFileName));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(FilePath));
    }

    [Fact]
    public void Two_games_keep_each_others_changes()
    {
        var (one, other) = (new Preferences(folder), new Preferences(folder));
        one.SetText("salt", "abc");
        Thread.Sleep(20); // file times are not exact
        other.SetNumber("runs", 1);

        Assert.Equal("abc", new Preferences(folder).GetText("salt"));
        Assert.Equal(1, new Preferences(folder).GetNumber("runs"));
    }

    [Fact]
    public void A_missing_key_or_another_kind_gives_the_fallback()
    {
        var preferences = new Preferences(folder);
        preferences.SetText("text", "5");

        Assert.Equal(7, preferences.GetNumber("text", 7));
        Assert.Equal("none", preferences.GetText("missing", "none"));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{ \"salt\": \"abc\", \"runs\"")]
    [InlineData("[1, 2]")]
    [InlineData("{ \"runs\": 99999999999 }")]
    public void A_damaged_file_is_set_aside_and_a_new_one_begun(string content)
    {
        File.WriteAllText(FilePath, content);

        var preferences = new Preferences(folder);
        preferences.SetNumber("runs", 1);

        Assert.Equal(content, File.ReadAllText(FilePath + ".damaged"));
        Assert.Equal(1, new Preferences(folder).GetNumber("runs"));
    }
}
