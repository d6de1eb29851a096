namespace Pellorin.Ui;

/// <summary>Plays a group of particle effects once, such as fireworks, with a sound for each effect.</summary>
/// <param name="particleObjects">The effects, which are hidden until they are played.</param>
/// <param name="particleSoundClips">The names of the sounds. Each effect plays a random sound.</param>
public sealed class UIParticleActivator(IReadOnlyList<ParticleGraphic> particleObjects, IReadOnlyList<string> particleSoundClips)
    : DravelObject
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
