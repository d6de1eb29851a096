using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Audio;

namespace Pellorin.Desktop;

/// <summary>A piece of music that is generated while it plays.</summary>
sealed class PlayingMusic(DynamicSoundEffectInstance player) : IPlayingSound
{
    /// <summary>The number of half-second blocks of music that are generated in advance, so that slow frames cause no gaps.</summary>
    /// <remarks>Frames are slow during loading, for example.</remarks>
    const int Blocks = 8;

    public bool IsPlaying { get; private set; } = true;

    public float Volume
    {
        get => player.Volume;
        set => player.Volume = Math.Clamp(value, 0, 1);
    }

    /// <summary>Fades the music out and then stops it.</summary>
    /// <remarks>Another piece of music can already start while this one fades out.</remarks>
    public void Stop()
    {
        if (IsPlaying)
            End().LogFailure(this);
        IsPlaying = false;
    }

    /// <summary>Plays the music that the given function generates, until <see cref="Stop"/> is called.</summary>
    /// <param name="next">Called on another thread.</param>
    public async Task Feed(Func<short[]> next)
    {
        var missing = Blocks;
        while (IsPlaying)
        {
            var blocks = await Task.Run(() => Enumerable.Range(0, missing).Select(_ => next()).ToArray());
            if (!IsPlaying)
                return;
            foreach (var block in blocks)
                player.SubmitBuffer(MemoryMarshal.AsBytes<short>(block).ToArray());
            if (player.State != SoundState.Playing)
                player.Play();
            await Task.Delay(TimeSpan.FromMilliseconds(500), App.Clock);
            missing = IsPlaying ? Blocks - player.PendingBufferCount : 0;
        }
    }

    async Task End()
    {
        for (; Volume > 0.01f; Volume *= 0.8f)
            await Task.Delay(TimeSpan.FromMilliseconds(30), App.Clock);
        player.Dispose();
    }
}
