using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Audio;

namespace Pellorin.Desktop;

/// <summary>Plays sounds on the computer's audio device. If there is no such device, the game runs without sound.</summary>
sealed class SpeakerSound : ISoundOutput
{
    readonly List<PlayingSound> playing = [];
    readonly ISoundOutput silence = new NoSound();

    // Opening the audio device takes as long as a dozen frames. On another thread, it is usually finished before the first sound.
    readonly Task<bool> isOpen = Task.Run(Open);

    public IPlayingSound Play(ReadOnlySpan<short> samples, int channels, int sampleRate, float volume, bool loop)
    {
        if (samples.IsEmpty || !isOpen.Result)
            return silence.Play(samples, channels, sampleRate, volume, loop);
        playing.RemoveAll(sound => sound.FreeWhenOver());
        try
        {
            var boost = Math.Max(1, volume);
            var sound = new PlayingSound(new(Bytes(samples, boost), sampleRate, (AudioChannels)channels), boost, volume, loop);
            playing.Add(sound);
            return sound;
        }
        catch (InstancePlayLimitException)
        {
            // Too many sounds are playing at the same time, so this one is left out. The player will not notice it.
            return silence.Play(samples, channels, sampleRate, volume, loop);
        }
    }

    public IPlayingSound Play(Func<short[]> next, int channels, int sampleRate, float volume)
    {
        if (!isOpen.Result)
            return silence.Play(next, channels, sampleRate, volume);
        var music = new PlayingMusic(new(sampleRate, (AudioChannels)channels)) { Volume = volume };
        music.Feed(next).LogFailure(this);
        return music;
    }

    static bool Open()
    {
        try
        {
            SoundEffect.Initialize();
            StayConnected().LogFailure(typeof(SpeakerSound));
            return true;
        }
        catch (NoAudioHardwareException)
        {
            return false;
        }
    }

    /// <summary>
    /// Switches to the default audio device when the current one is no longer available, for example because headphones were unplugged.
    /// </summary>
    static async Task StayConnected()
    {
        const int IsConnected = 0x313;
        while (alcGetContextsDevice(alcGetCurrentContext()) is var device and not 0)
        {
            alcGetIntegerv(device, IsConnected, 1, out var isConnected);
            if (isConnected == 0)
                Marshal.GetDelegateForFunctionPointer<Reopen>(alcGetProcAddress(device, "alcReopenDeviceSOFT"))(device, null, 0);
            await Task.Delay(TimeSpan.FromSeconds(1));
        }
    }

    static byte[] Bytes(ReadOnlySpan<short> samples, float boost)
    {
        var bytes = MemoryMarshal.AsBytes(samples).ToArray();
        if (boost > 1)
            foreach (ref var sample in MemoryMarshal.Cast<byte, short>(bytes.AsSpan()))
                sample = (short)Math.Clamp(sample * boost, short.MinValue, short.MaxValue);
        return bytes;
    }

    /// <summary>A sound that is currently playing.</summary>
    /// <remarks>The audio library can only reduce the volume, so the samples of a louder sound are amplified in advance.</remarks>
    sealed class PlayingSound : IPlayingSound
    {
        readonly SoundEffect samples;
        readonly SoundEffectInstance player;
        readonly float boost;

        public PlayingSound(SoundEffect samples, float boost, float volume, bool loop)
        {
            this.samples = samples;
            this.boost = boost;
            player = samples.CreateInstance();
            player.IsLooped = loop;
            Volume = volume;
            player.Play();
        }

        public bool IsPlaying => !player.IsDisposed && player.State == SoundState.Playing;

        public float Volume
        {
            get => player.Volume * boost;
            set => player.Volume = Math.Clamp(value / boost, 0, 1);
        }

        public void Stop()
        {
            if (!player.IsDisposed)
                player.Stop();
        }

        /// <summary>Frees the memory of the sound if it has finished. Returns whether the sound has finished.</summary>
        public bool FreeWhenOver()
        {
            if (player.State != SoundState.Stopped)
                return false;
            player.Dispose();
            samples.Dispose();
            return true;
        }
    }

    delegate byte Reopen(nint device, string? name, nint attributes);

    [DllImport("openal", CallingConvention = CallingConvention.Cdecl)]
    static extern nint alcGetCurrentContext();

    [DllImport("openal", CallingConvention = CallingConvention.Cdecl)]
    static extern nint alcGetContextsDevice(nint context);

    [DllImport("openal", CallingConvention = CallingConvention.Cdecl)]
    static extern void alcGetIntegerv(nint device, int what, int count, out int value);

    [DllImport("openal", CallingConvention = CallingConvention.Cdecl)]
    static extern nint alcGetProcAddress(nint device, string name);
}
