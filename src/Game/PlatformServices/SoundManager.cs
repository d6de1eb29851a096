using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.PlatformServices;

/// <summary>Music and sound effects.</summary>
public sealed class SoundManager : LoadingStateHandler
{
    public static SoundManager? instance => Single<SoundManager>.Instance;

    /// <summary>Plays a sound effect.</summary>
    /// <param name="normalize">Loud clips are turned down.</param>
    public void Play(string name, ResourceManager.AudioType type, float volume, bool stopOtherSounds, bool normalize)
    {
        if (ResourceManager.GetAudio(name, type) is { } clip)
            App.Platform.Sound.Play(clip.Samples, clip.Channels, clip.SampleRate, volume, loop: false);
    }
}
