namespace Pellorin.PlatformServices;

public sealed partial class SoundManager
{
    // The highest sample that a sound may have, from 0 to 1, by the sound's type and by its name. A value for the name takes precedence.
    readonly Dictionary<ResourceManager.AudioType, float> maxSoundGainsForType = [];
    readonly Dictionary<string, float> maxSoundGainsForSingleSound = [];

    readonly HashSet<string> alreadyNormalizedSounds = [];

    void initMaxSoundGains()
    {
        maxSoundGainsForType[ResourceManager.AudioType.characters] = 0.3f;
        maxSoundGainsForType[ResourceManager.AudioType.mapElements] = 0.4f;
        maxSoundGainsForSingleSound["snake"] = 0.1f;
        maxSoundGainsForSingleSound["toucan"] = 0.15f;
        maxSoundGainsForSingleSound["eel"] = 0.15f;
        maxSoundGainsForSingleSound["rabbit"] = 0.15f;
        maxSoundGainsForSingleSound["level-up"] = 0.5f;
        maxSoundGainsForSingleSound["celebration"] = 0.5f;
        maxSoundGainsForSingleSound["order-done"] = 0.15f;
    }

    /// <summary>Amplifies or reduces a sound so that its peak reaches the value that is defined for the sound's name or type.</summary>
    /// <remarks>This happens only once for each sound, because the changed sound stays loaded.</remarks>
    void NormalizeAudioClip(string name, AudioClip clip, ResourceManager.AudioType type)
    {
        if (alreadyNormalizedSounds.Contains(name)
            || !maxSoundGainsForSingleSound.TryGetValue(name, out var cap) && !maxSoundGainsForType.TryGetValue(type, out cap))
            return;
        alreadyNormalizedSounds.Add(name);
        try
        {
            var peak = clip.Peak;
            if (peak == 0)
                return;
            var factor = cap / peak;
            Qeltlogger.LogInfo($"Normalizing audio clip {name} ({type})... current max gain is {peak}. "
                + $"Will be multiplied by {factor}, so the final gain would be {peak * factor}.");
            clip.Amplify(factor);
        }
        catch (Exception exception)
        {
            Qeltlogger.LogWarning($"NormalizeAudioClip for '{name}' failed: {exception}");
        }
    }
}
