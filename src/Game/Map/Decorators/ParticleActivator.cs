namespace Pellorin.Map;

/// <summary>Plays a particle effect with a sound over a building once, and then destroys its own scene object.</summary>
public sealed class ParticleActivator : DravelObject
{
    /// <summary>The number of sparks per second for each tile of the building's width.</summary>
    const float SparksPerTile = 50;

    public required ParticleRenderer particleObject { get; init; }

    public required string openingSoundClip { get; init; }

    /// <summary>Adjusts the area and the number of sparks to a building of the given width in tiles.</summary>
    public void Fit(int width)
    {
        particleObject.Particles.Area = new Vector2(1, 0.7f) * (width * WorldView.DrawingUnits / 4);
        particleObject.Particles.Rate = SparksPerTile * width;
    }

    protected override void OnStarted()
    {
        _soundManager.Play(openingSoundClip, ResourceManager.AudioType.others, 1, stopOtherSounds: false, normalize: true);
        Delay(SceneObject.Destroy, particleObject.Particles.Duration + particleObject.Particles.Lifetime);
    }
}
