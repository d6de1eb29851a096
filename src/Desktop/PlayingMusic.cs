using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Audio;

namespace Pellorin.Desktop;

/// <summary>A piece of music that is generated while it plays.</summary>
sealed class PlayingMusic(DynamicSoundEffectInstance player) : IPlayingSound
{
    /// <summary>
    /// The number of half-second blocks that are generated in advance, so that slow frames, for example during loading, cause no gaps in
    /// the music.
    /// </summary>
    const int Blocks = 8;

    public bool IsPlaying { get; private set; } = true;

    public float Volume
    {
        get => player.Volume;
        set => player.Volume = Math.Clamp(value, 0, 1);
    }

    /// <summary>Fades the music out. It does not stop abruptly, and the next piece can already start.</summary>
    public void Stop()
    {
        if (IsPlaying)
            End().LogFailure(this);
        IsPlaying = false;
    }

    /// <summary>Plays the music until it is stopped.</summary>
    /// <param name="next">Generates the next block. It is called on another thread.</param>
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
