/*
 * Checks which sounds an AudioSource starts and stops, and how loud they are. The application
 * plays into a Recorder, which adds a Sound to the list heard for each start. The tests read this
 * list to see what the source and its mixer channel did to the sounds.
 */
namespace Pellorin.Engine;

public class AudioSourceTests : TestApp
{
    readonly List<Sound> heard = [];
    readonly MixerChannel channel = new();
    readonly AudioSource source;

    public AudioSourceTests()
    {
        source = new() { Channel = channel, Volume = 0.5f };
        Scene.Add(new SceneObject("music") { source });
    }

    /// <summary>
    /// The base constructor calls this before the constructor of this class runs. The list exists
    /// by then, because field initializers run before the base constructor.
    /// </summary>
    protected override ISoundOutput MakeSound() => new Recorder(heard);

    static AudioClip Clip(string name) => new([1, 2], 1, 100) { Name = name };

    [Fact]
    public void Playing_an_audio_source_again_restarts_only_its_own_clip()
    {
        (source.Clip, source.Loops) = (Clip("theme"), true);
        source.Play();
        source.PlayOnce(Clip("tap"));
        source.Play();
        // The second Play stops the first theme and starts a new one, while the tap goes on. The
        // tap does not loop although the source does.
        Assert.Equal([false, true, true], heard.Select(sound => sound.IsPlaying));
        Assert.Equal([true, false, true], heard.Select(sound => sound.Loops));

        source.SceneObject.Destroy();
        Pass(0.1);
        Assert.DoesNotContain(heard, sound => sound.IsPlaying);
    }

    [Fact]
    public void Playing_a_clip_many_times_in_one_frame_starts_it_once()
    {
        var coin = Clip("coin");
        for (var i = 0; i < 20; i++)
            source.PlayOnce(coin);
        Assert.Single(heard);

        // The clock does not advance here, so the limit is one start per frame and not per span of
        // time.
        App.Frame();
        source.PlayOnce(coin);
        Assert.Equal(2, heard.Count);
    }

    /// <summary>
    /// The factor is 10^(decibels / 20): 5 decibels give 1.778, and times the source's volume of
    /// 0.5 this is 0.889.
    /// </summary>
    [Theory]
    [InlineData(0, 0.5)]
    [InlineData(5, 0.889)]
    [InlineData(-80, 0)]
    public void A_mixer_channel_also_changes_the_volume_of_sounds_that_are_playing(float decibels, float volume)
    {
        source.PlayOnce(Clip("before"));
        channel.Decibels = decibels;
        source.PlayOnce(Clip("after"));
        App.Frame();
        Assert.All(heard, sound => Assert.Equal(volume, sound.Volume, 0.001f));
    }

    sealed class Recorder(List<Sound> heard) : ISoundOutput
    {
        public IPlayingSound Play(ReadOnlySpan<short> samples, int channels, int sampleRate, float volume, bool loop)
        {
            heard.Add(new(loop) { Volume = volume });
            // The source gets the same object that is in the list, so its later changes are
            // visible to the test.
            return heard[^1];
        }

        public IPlayingSound Play(Func<short[]> next, int channels, int sampleRate, float volume) =>
            Play(next(), channels, sampleRate, volume, loop: true);
    }

    sealed class Sound(bool loops) : IPlayingSound
    {
        public bool Loops => loops;
        /// <summary>
        /// A sound does not end by itself, so false proves that Stop was called.
        /// </summary>
        public bool IsPlaying { get; private set; } = true;
        public float Volume { get; set; }

        public void Stop() => IsPlaying = false;
    }
}
