namespace Pellorin.Ui;

/// <summary>Lets off fireworks once, each with a sound.</summary>
/// <param name="particleObjects">Off until then.</param>
/// <param name="particleSoundClips">One of them is heard for each.</param>
public sealed class UIParticleActivator(IReadOnlyList<ParticleGraphic> particleObjects, IReadOnlyList<string> particleSoundClips) : DravelObject
{
    public void StartParticleEmission()
    {
        CancelDelays();
        Deactivate();
        var end = 0f;
        foreach (var graphic in particleObjects)
        {
            graphic.SceneObject.Active = true;
            Delay(PlayParticleSound, graphic.Particles.Delay);
            end = Math.Max(end, graphic.Particles.Delay + graphic.Particles.Lifetime);
        }
        Delay(Deactivate, end);
    }

    void Deactivate()
    {
        foreach (var graphic in particleObjects)
            graphic.SceneObject.Active = false;
    }

    void PlayParticleSound()
    {
        if (particleSoundClips.Count > 0)
            _soundManager.Play(particleSoundClips[Random.Shared.Next(particleSoundClips.Count)], ResourceManager.AudioType.others, 1,
                stopOtherSounds: true, normalize: true);
    }
}
