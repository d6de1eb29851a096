/*
 * Checks that a SoundBook turns text files into sounds and music with the right pitch and timing,
 * and reports errors in them precisely. Each test writes its files to a temporary folder that
 * already holds two instruments. Play then reads the folder anew, so it has to come after Write.
 * Pitch is measured by counting waves in the samples.
 */
namespace Pellorin.Engine;

public sealed class SoundBookTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pellorin-sounds-").FullName;

    public SoundBookTests()
    {
        // Write does not create folders, so this one must exist before a test puts a song into it.
        Directory.CreateDirectory(Path.Combine(folder, "others"));
        Write("instruments.txt", "# sines", "short attack=1 fade=400 echo=0", "held attack=20 release=100 echo=0.3");
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    void Write(string file, params string[] lines) => File.WriteAllLines(Path.Combine(folder, file), lines);

    AudioClip Play(string name) => new SoundBook(folder).Find("others", name)!;

    [Fact]
    public void Notes_have_the_right_pitch_and_start_at_the_right_time()
    {
        // With a step of 100 ms, A4 starts at 0 and A5 at 0.2 seconds. The indented second voice
        // begins at 0.4 seconds, outside both measured spans.
        Write("others.txt", "up short step=100 A4 . A5", "   short volume=0.1  . . . . A3", "other short A4");
        var clip = Play("up");
        var samples = clip.Samples;
        // 3200 samples last 0.1 seconds, so 440 Hz gives 44 waves and 880 Hz gives 88. One wave
        // may be cut off at the edge of the span.
        Assert.Equal([44, 88], new[] { 0, 0.2 }.Select(start => CountWaves(samples.AsSpan((int)(start * 32000), 3200))),
            (a, b) => Math.Abs(a - b) <= 1);
        Assert.Equal(0.5, clip.Peak, 0.001);
        Assert.Equal((0, 0), (samples[0], samples[^1])); // Otherwise a click would be audible at the start and at the end.
    }

    [Fact]
    public void Music_continues_without_a_break_when_it_starts_again()
    {
        // Each part has two bars, so the sequence one, two, one takes six. Twelve calls therefore
        // play the music twice, and index 6 is the first bar of the repetition.
        Write("others/song.txt",
            "bar 0.5", "play one two one",
            "one", "  chords Am7 C6", "  held from=A3  1 | r -",
            "two like one", "  held  . | C5 D5");
        var next = Play("song").Perform!();
        short[][] twice = [.. Enumerable.Range(0, 12).Select(_ => next())]; // Each call returns one bar, which takes half a second.
        // Half a second at 32000 samples per second in two channels makes 32000 values.
        Assert.All(twice, bar => Assert.Equal((32000, true), (bar.Length, bar.Any(sample => sample != 0))));
        Assert.Equal(0, twice[0][0]);
        Assert.NotEqual(0, twice[6][0]); // The last note is still fading out when the music starts again.
        Assert.True(CountWaves(Left(twice[3])) > CountWaves(Left(twice[0])));

        static short[] Left(short[] bar) => [.. bar.Where((_, i) => i % 2 == 0)];
    }

    [Theory]
    [InlineData("x drum C5", "others.txt, line 2: there is no instrument \"drum\"")]
    [InlineData("x held H5", "others.txt, line 2: \"H\" is no note")]
    [InlineData("x held loud=3 C5", "others.txt, line 2: an instrument has no \"loud=3\"")]
    [InlineData("x held release=soon C5", "others.txt, line 2: \"soon\" is no number")]
    [InlineData("x held C5\nx held D5", "others.txt, line 3: there is a sound \"x\" already")]
    public void The_error_for_an_invalid_sound_names_its_line_and_the_cause(string line, string message)
    {
        Write("others.txt", "# sounds", line);
        Assert.Equal(message, Assert.Throws<FormatException>(() => Play("x")).Message);
    }

    /// <summary>
    /// Counts the steps from a negative sample to one that is not negative, which happens once per
    /// wave: -1, 0, 5, -2, 3 gives 2. Fewer than two samples give 0.
    /// </summary>
    static int CountWaves(ReadOnlySpan<short> samples)
    {
        var count = 0;
        for (var i = 1; i < samples.Length; i++)
            if (samples[i - 1] < 0 && samples[i] >= 0)
                count++;
        return count;
    }
}
