/*
 * Compares a change of the preferences with replacing a plain file of the same size, both in a
 * temporary folder that is deleted at the end. Repeat makes one timed action out of 50 changes.
 */
namespace Pellorin.Benchmarks;

/// <summary>
/// Measures how long it takes to save the preferences. Every event of the game changes 4 KB of them, beside 30 KB of other settings.
/// </summary>
class PreferencesBenchmark : IBenchmark
{
    const int Changes = 50;

    public void Run()
    {
        var folder = Directory.CreateTempSubdirectory("pellorin-benchmark-").FullName;
        var preferences = new Preferences(folder);
        for (var i = 0; i < 30; i++)
            preferences.SetText($"key_{i}", new string('x', 1000));
        var change = 0;
        var file = Path.Combine(folder, "plain");
        // Matches the preferences: 30 texts of 1,000 characters and one of 4,000.
        var content = new byte[34_000];

        Console.WriteLine($"  {Changes} changes that are saved to disk");
        IBenchmark.Compare(
            ("a plain file of the same size", () => Repeat(() =>
            {
                // The new content is on disk before the move replaces the old file, so the file
                // under the final name is complete.
                using (var stream = File.Create(file + ".new"))
                {
                    stream.Write(content);
                    stream.Flush(flushToDisk: true);
                }
                File.Move(file + ".new", file, overwrite: true);
            })),
            ("preferences", () => Repeat(() => preferences.SetText("events", new string((char)('a' + change++ % 26), 4000)))));
        Directory.Delete(folder, recursive: true);
    }

    static void Repeat(Action change)
    {
        for (var i = 0; i < Changes; i++)
            change();
    }
}
