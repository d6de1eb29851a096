using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Audio;

namespace Pellorin.Desktop;

/// <summary>Music that is made while it plays.</summary>
sealed class PlayingMusic(DynamicSoundEffectInstance player) : IPlayingSound
{
    /// <summary>Made ahead, so that a frame which takes long leaves no gap.</summary>
    const int Blocks = 4;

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
        while (true)
        {
            var block = await Task.Run(next);
            if (!IsPlaying)
                return;
            player.SubmitBuffer(MemoryMarshal.AsBytes<short>(block).ToArray());
            if (player.State != SoundState.Playing)
                player.Play();
            while (IsPlaying && player.PendingBufferCount >= Blocks)
                await Task.Delay(TimeSpan.FromMilliseconds(100), App.Clock);
        }
    }

    async Task End()
    {
        for (; Volume > 0.01f; Volume *= 0.8f)
            await Task.Delay(TimeSpan.FromMilliseconds(30), App.Clock);
        player.Dispose();
    }
}
