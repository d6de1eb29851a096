using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Audio;

namespace Pellorin.Desktop;

/// <summary>Music that is made while it plays.</summary>
sealed class PlayingMusic(DynamicSoundEffectInstance player) : IPlayingSound
{
    /// <summary>Number of half-second blocks generated ahead, so that slow frames, as during loading, cause no gap.</summary>
    const int Blocks = 8;

    public bool IsPlaying { get; private set; } = true;

    public float Volume
    {
        get => player.Volume;
        set => player.Volume = Math.Clamp(value, 0, 1);
    }

    /// <summary>Fades out, so that nothing breaks off and the next piece flows out of this one.</summary>
    public void Stop()
    {
        if (IsPlaying)
            End().LogFailure(this);
        IsPlaying = false;
    }

    /// <param name="next">Makes a block, on another thread.</param>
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
