/*
 * Checks that Preferences keeps its values on disk through restarts, parallel use, lost files and
 * damaged files. A second Preferences object on the same folder plays the part of a restarted
 * game, since it knows only what the files contain. Beside preferences.json the tests deal with
 * files of the same name and a suffix: .before for the previous version, .lock, .new for a version
 * being written and .damaged for a file set aside. Each test has its own temporary folder, which
 * Dispose deletes.
 */
namespace Pellorin.Engine.Tests;

public sealed class PreferencesTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pellorin-preferences-").FullName;

    string FilePath => Path.Combine(folder, "preferences.json");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_change_is_on_disk_before_the_call_returns()
    {
        var preferences = new Preferences(folder);
        // Quotes, a line break, Arabic letters and a character outside the 16-bit range must all
        // survive being written as JSON and read back.
        preferences.SetText("name", "سلام \"dear\"\n\U0001F600");
        preferences.SetNumber("runs", -3);
        preferences.SetText("gone", "x");
        preferences.Remove("gone");
        var id = preferences.GetId("device");

        var reopened = new Preferences(folder);
        Assert.Equal("سلام \"dear\"\n\U0001F600", reopened.GetText("name"));
        Assert.Equal(-3, reopened.GetNumber("runs"));
        Assert.False(reopened.Has("gone"));
        // The first GetId creates an id of 32 characters and must also save it, or the reopened
        // preferences would return another one.
        Assert.Equal((32, id), (id.Length, reopened.GetId("device")));
        // The exact list also proves that no .new file is left behind after a change.
        Assert.Equal(["preferences.json", "preferences.json.before", "preferences.json.lock"],
            Directory.GetFiles(folder).Select(Path.GetFileName).Order());
        // On Unix only the owner may read and write the file. Windows has no such mode, and the
        // call would throw there.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(FilePath));
    }

    [Fact]
    public void Games_that_share_a_folder_keep_each_others_changes()
    {
        Parallel.For(0, 4, new() { MaxDegreeOfParallelism = 4 }, game =>
        {
            // Each game has its own object and thus its own values in memory. A change must
            // therefore take in what the others have saved, or writing would erase their keys.
            var preferences = new Preferences(folder);
            for (var change = 0; change < 50; change++)
                preferences.SetNumber($"{game}-{change}", change);
        });

        var all = new Preferences(folder);
        // Selects the missing keys instead of counting them, so that a failure names the changes
        // that were lost.
        Assert.Empty(from game in Enumerable.Range(0, 4)
                     from change in Enumerable.Range(0, 50)
                     where !all.Has($"{game}-{change}")
                     select $"{game}-{change}");
    }

    [Fact]
    public void An_incomplete_file_of_a_killed_game_is_removed_by_the_next_change()
    {
        new Preferences(folder).SetText("salt", "abc");
        // If the old content were only overwritten from its start, the rest of the long text would
        // remain behind the new version.
        File.WriteAllText(FilePath + ".new", "{ \"salt\": \"" + new string('a', 1000)); // The next version is shorter.

        new Preferences(folder).SetNumber("runs", 1);

        Assert.False(File.Exists(FilePath + ".new"));
        var reopened = new Preferences(folder);
        Assert.Equal(("abc", 1), (reopened.GetText("salt"), reopened.GetNumber("runs")));
    }

    /// <summary>Folders in place of the files make writing fail even for an administrator, who could write to read-only files.</summary>
    [Fact]
    public void Without_write_access_changes_stay_in_memory_until_they_can_be_saved()
    {
        // The file breaks off after a key without a value, but the salt before it is still
        // readable.
        File.WriteAllText(FilePath, "{ \"salt\": \"abc\", \"damaged\"");
        // The folders block setting the damaged file aside, locking and writing a new version. The
        // constructor and SetNumber must get by without all three and not throw.
        foreach (var obstacle in (string[])[".damaged", ".lock", ".new"])
            Directory.CreateDirectory(FilePath + obstacle);

        var preferences = new Preferences(folder);
        preferences.SetNumber("runs", 1);
        Assert.Equal("abc", preferences.GetText("salt"));
        Assert.Equal(1, preferences.GetNumber("runs"));

        foreach (var obstacle in (string[])[".damaged", ".lock", ".new"])
            Directory.Delete(FilePath + obstacle);
        // This change must also save the earlier one, which until now exists only in memory.
        preferences.SetNumber("level", 2);
        Assert.Equal((1, 2), (new Preferences(folder).GetNumber("runs"), new Preferences(folder).GetNumber("level")));
    }

    [Fact]
    public void A_missing_key_or_a_value_of_another_type_returns_the_fallback()
    {
        var preferences = new Preferences(folder);
        // The text looks like a number, but GetNumber does not convert it and returns the fallback
        // 7.
        preferences.SetText("text", "5");

        Assert.Equal(7, preferences.GetNumber("text", 7));
        Assert.Equal("none", preferences.GetText("missing", "none"));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("\0\0\0\0")]
    [InlineData("{ \"salt\": \"a")]
    public void A_lost_or_empty_file_is_replaced_by_its_previous_version(string? left)
    {
        var preferences = new Preferences(folder);
        preferences.SetText("salt", "abc");
        // The second change turns the file with the salt into the previous version. That is the
        // one left to read after the current file is lost.
        preferences.SetNumber("runs", 1);
        File.Delete(FilePath);
        if (left != null)
            File.WriteAllText(FilePath, left);

        // In the last case the text breaks off within the salt's value. The fragment "a" must not
        // win over the complete "abc" of the previous version.
        Assert.Equal("abc", new Preferences(folder).GetText("salt"));
        preferences.SetNumber("runs", 2); // A game that is still running has all values in memory.
        Assert.Equal(("abc", 2), (new Preferences(folder).GetText("salt"), new Preferences(folder).GetNumber("runs")));
    }

    /// <summary>
    /// In two cases the text of another value contains a salt in escaped quotes; that "old" must
    /// not be taken for the real one. The number 99999999999 exceeds 32 bits and 1X2 is no number,
    /// so level is dropped. The list in the last case is valid JSON but has no keys.
    /// </summary>
    [Theory]
    [InlineData("{ \"salt\": \"abc\", \"runs\"")]
    [InlineData("{ \"salt\": \"abc\", \"level\": 99999999999 }")]
    [InlineData("{\n  \"eventsX: \"{\\\"salt\\\": \\\"old\\\"}\",\n  \"salt\": \"abc\"\n}")]
    [InlineData("{\n  \"events\": X{\\\"salt\\\": \\\"old\\\"}\",\n  \"salt\": \"abc\"\n}")]
    [InlineData("X\n  \"salt\": \"abc\"X\n  \"level\": 1X2\n}")]
    [InlineData("[1, 2]", "")]
    public void Readable_values_of_a_damaged_file_are_kept_and_the_file_is_set_aside(string content, string salt = "abc")
    {
        File.WriteAllText(FilePath, content);

        var preferences = new Preferences(folder);
        preferences.SetNumber("runs", 1);

        // The file set aside must equal the damaged one exactly, so that nothing is lost by the
        // repair.
        Assert.Equal(content, File.ReadAllText(FilePath + ".damaged"));
        var reopened = new Preferences(folder);
        Assert.Equal((salt, 1), (reopened.GetText("salt"), reopened.GetNumber("runs")));
        Assert.False(reopened.Has("level"));
    }
}
