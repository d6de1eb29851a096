using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Audio;
using Pellorin.Engine;

namespace Pellorin.Desktop;

/// <summary>The machine's loudspeaker. A machine without one plays in silence.</summary>
sealed class SpeakerSound : ISoundOutput
{
    readonly List<PlayingSound> playing = [];
    readonly ISoundOutput silence = new NoSound();
    bool isSilent;

    public IPlayingSound Play(ReadOnlySpan<short> samples, int channels, int sampleRate, float volume, bool loop)
    {
        if (isSilent || samples.IsEmpty)
            return silence.Play(samples, channels, sampleRate, volume, loop);
        playing.RemoveAll(sound => sound.FreeWhenOver());
        try
        {
            var sound = new PlayingSound(new(MemoryMarshal.AsBytes(samples).ToArray(), sampleRate, (AudioChannels)channels), volume, loop);
            playing.Add(sound);
            return sound;
        }
        catch (NoAudioHardwareException)
        {
            isSilent = true;
        }
        catch (InstancePlayLimitException)
        {
            // too many at once: nobody will miss this one
        }
        return silence.Play(samples, channels, sampleRate, volume, loop);
    }

    sealed class PlayingSound : IPlayingSound
    {
        readonly SoundEffect samples;
        readonly SoundEffectInstance player;

        public PlayingSound(SoundEffect samples, float volume, bool loop)
        {
            this.samples = samples;
            player = samples.CreateInstance();
            player.IsLooped = loop;
            Volume = volume;
            player.Play();
        }

        public bool IsPlaying => !player.IsDisposed && player.State == SoundState.Playing;

        public float Volume
        {
            get => player.Volume;
            set => player.Volume = Math.Clamp(value, 0, 1);
        }

        public void Stop()
        {
            if (!player.IsDisposed)
                player.Stop();
        }

        public bool FreeWhenOver()
        {
            if (player.State != SoundState.Stopped)
                return false;
            player.Dispose();
            samples.Dispose();
            return true;
        }
    }
}
