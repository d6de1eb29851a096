/*
 * Checks what the game plays, how loud and for how long, through a recorder that takes the place
 * of the sound output. The constructor writes small sound definitions into the test folder before
 * a test starts the game. Each started sound is kept as a HeardSound, which the game goes on
 * controlling, so later changes of volume and stops can be read from the list. Background music is
 * recognized as the latest sound that loops.
 */
using static Pellorin.Core.ResourceManager.AudioType;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.PlatformServices;

public class SoundManagerTests : SessionTest
{
    /// <summary>The volume factor of sound effects, which the game plays 5 decibels louder.</summary>
    const float Effects = 1.778f;

    readonly Recorder recorder;

    public SoundManagerTests()
    {
        Sound = recorder = new();
        Directory.CreateDirectory(Path.Combine(Folder, "Sounds"));
        Write("instruments", "wood fade=20");
        // "hush" is completely silent, so normalizing it has no peak to scale from.
        // backgroundMusic3 has one note more than the other two tracks, so its length tells it
        // apart.
        Write("others", "tap wood C5", "hush wood volume=0 C5", "backgroundMusic1 wood C5", "backgroundMusic2 wood C5",
            "backgroundMusic3 wood C5 D5");
        Write("mapElements", "snake wood C5", "mill wood C5");
        Write("characters", "merman wood C5");

        void Write(string name, params string[] lines) => File.WriteAllLines(Path.Combine(Folder, "Sounds", name + ".txt"), lines);
    }

    static SoundManager Manager => SoundManager.instance!;

    /// <summary>
    /// This throws while no looping sound has been heard, so music must have started first.
    /// </summary>
    HeardSound Music => recorder.Heard.Last(sound => sound.Loops);

    Dictionary<string, string> Settings => Account.Player.SettingsData.SettingsData;

    /// <summary>
    /// The peak depends on the folder: 0.5 for others, 0.4 for map elements and 0.3 for characters.
    /// "snake" is an exception, with 0.1 although it is a map element. A silent sound stays at 0.
    /// </summary>
    [Theory]
    [InlineData("tap", others, 0.5f)]
    [InlineData("hush", others, 0f)]
    [InlineData("mill", mapElements, 0.4f)]
    [InlineData("merman", characters, 0.3f)]
    [InlineData("snake", mapElements, 0.1f)]
    public void Loud_sound_effects_are_reduced_to_a_peak_that_depends_on_the_sound(string name,
        ResourceManager.AudioType folder, float peak)
    {
        Play();
        recorder.Heard.Clear();
        // The sound is played twice to show that a repeated play gives the same peak and is not
        // reduced further.
        for (var i = 0; i < 2; i++)
        {
            Manager.Play(name, folder, 0.8f, stopOtherSounds: false, normalize: true);
            App.Frame();
        }

        Assert.Equal(2, recorder.Heard.Count);
        // Five decibels are a factor of 10^(5/20), about 1.778, so a requested volume of 0.8 must
        // come out as about 1.422.
        Assert.All(recorder.Heard, sound => Assert.Equal((peak, 0.8f * Effects), (sound.Peak, sound.Volume), Nearly));
        // An empty or unknown name must neither throw nor start a sound, so the count stays at 2.
        Manager.Play("", folder, 1, false, true);
        Manager.Play("missing", folder, 1, false, true);
        Assert.Equal(2, recorder.Heard.Count);
    }

    [Fact]
    public void A_sound_effect_can_stop_the_previous_effect_but_not_the_music()
    {
        Play();
        // The third call stops the first effect, which was also started with the flag set. The
        // second, started without it, plays on.
        foreach (var stops in (bool[])[true, false, true])
            Manager.Play("tap", others, 1, stops, normalize: true);
        Assert.Equal([false, true, true], recorder.Heard.TakeLast(3).Select(sound => sound.IsPlaying));
        Assert.True(Music.IsPlaying);
    }

    [Fact]
    public void Music_and_effects_that_are_switched_off_stay_off_after_a_reload()
    {
        Play();
        Assert.Equal(1, Music.Volume);
        Manager.backgroundMusicEnabled = 0;
        Manager.sfxSoundsEnabled = 0;
        Pass(1);
        Assert.Equal(0, Music.Volume);
        // The properties use 0 for off, but the saved settings use "2" for off and "1" for on.
        Assert.Equal(("2", "2"), (Settings["sound.MusicStatus"], Settings["sound.SFXStatus"]));

        // After clearing, the wait below can only end with a sound from the reloaded game.
        recorder.Heard.Clear();
        GameManager.instance!.Reload(newSession: true);
        PassUntil(() => recorder.Heard.Count > 0);
        Manager.Play("tap", others, 1, stopOtherSounds: false, normalize: true);
        Assert.All(recorder.Heard, sound => Assert.Equal(0, sound.Volume));

        Manager.backgroundMusicEnabled = 1;
        Pass(1);
        Assert.Equal((1, "1"), (Music.Volume, Settings["sound.MusicStatus"]));
        // Setting the value it already has must not send the profile to the server again.
        var requests = Count("player/profile");
        Manager.backgroundMusicEnabled = 1;
        Pass(1);
        Assert.Equal(requests, Count("player/profile"));
    }

    [Fact]
    public void A_minimized_game_is_silent()
    {
        Play();
        foreach (var paused in (bool[])[true, false])
        {
            App.Pause(paused);
            Pass(0.1);
            Assert.Equal(paused ? 0 : 1, Music.Volume);
        }
    }

    [Fact]
    public void Loading_music_is_silent_while_minimized_and_ends_with_the_loading_page()
    {
        // Only this test defines a loading sound. It loops, so elsewhere Play could mistake it for
        // the background music.
        File.AppendAllText(Path.Combine(Folder, "Sounds", "others.txt"), "loading wood C5");
        StartGame();
        Controller.CancelDelays(); // Otherwise, the page would close before its music starts.
        PassUntil(() => recorder.Heard.Count > 0);
        foreach (var paused in (bool[])[true, false])
        {
            App.Pause(paused);
            Pass(0.1);
            // Loading music plays at 0.6, not at the full volume of the background music.
            Assert.Equal(paused ? 0 : 0.6f, Music.Volume);
        }
        App.Scenes.Unload("loading");
        Pass(0.1);
        Assert.False(Music.IsPlaying);
    }

    [Fact]
    public void Music_starts_after_the_silent_part_of_the_story()
    {
        Play();
        // A new manager has to start while the silent phase is on, so the running one is removed
        // and replaced after the flag is set.
        Manager.SceneObject.Destroy();
        Pass(0.1);
        recorder.Heard.Clear();
        FullScreenStoryContainer.IsInNoMusicPhase = true;
        Controller.SceneObject.Add(new SceneObject("Sound") { new SoundManager() });
        Pass(3);
        Assert.Empty(recorder.Heard);

        FullScreenStoryContainer.IsInNoMusicPhase = false;
        PassUntil(() => recorder.Heard.Count > 0);
        Assert.True(Music.IsPlaying);
    }

    [Fact]
    public void The_server_receives_how_long_the_player_has_played_with_sound()
    {
        Rules.Formula("background_music_test", Return(1));
        Rules.Formula("sound_periodic_check_interval", Return(60));
        Play();
        // The length shows that a test value of 1 selects backgroundMusic3.
        Assert.Equal(ResourceManager.GetAudio("backgroundMusic3", others)!.Samples.Length, Music.Length);
        Manager.sfxSoundsEnabled = 0;
        // With a check each 60 seconds, 125 seconds contain two checks, which add up to 120. The
        // remaining 5 seconds are not counted yet.
        Pass(125);
        Assert.Equal(("120", "120"), (Settings["sound.totalTimeMusicOn"], Settings["sound.totalTimeSFXOff"]));

        // The next check falls within these 60 seconds, but while another city's name is stored as
        // the visited map the total must stay at 120.
        UserPrefs.SetString(UserPrefs.prefKey.map_visit_name, "Sahar");
        Pass(60);
        Assert.Equal("120", Settings["sound.totalTimeMusicOn"]);
    }

    /// <summary>Starts the game and waits until the music plays.</summary>
    void Play()
    {
        StartGame();
        PassUntil(() => recorder.Heard.Exists(sound => sound.Loops));
    }

    static bool Nearly((float, float) one, (float, float) other) =>
        Math.Abs(one.Item1 - other.Item1) < 0.001 && Math.Abs(one.Item2 - other.Item2) < 0.001;

    sealed class Recorder : ISoundOutput
    {
        public List<HeardSound> Heard { get; } = [];

        public IPlayingSound Play(ReadOnlySpan<short> samples, int channels, int sampleRate, float volume, bool loop)
        {
            // Only the peak is needed from this clip, so one channel and a rate of 1 are enough.
            Heard.Add(new() { Length = samples.Length, Peak = new AudioClip(samples.ToArray(), 1, 1).Peak, Loops = loop, Volume = volume });
            // The game gets the same object that is in the list, so its later changes are visible
            // to the tests.
            return Heard[^1];
        }

        /// <summary>
        /// A streamed sound is recorded from its first block alone and counts as looping, so Length
        /// is the length of that block.
        /// </summary>
        public IPlayingSound Play(Func<short[]> next, int channels, int sampleRate, float volume) =>
            Play(next(), channels, sampleRate, volume, loop: true);
    }

    sealed class HeardSound : IPlayingSound
    {
        public int Length { get; init; }
        public float Peak { get; init; }
        public bool Loops { get; init; }
        public bool IsPlaying { get; private set; } = true;
        public float Volume { get; set; }

        public void Stop() => IsPlaying = false;
    }
}
