namespace Pellorin.Map;

/// <summary>Lets sparks fly once, with a sound, from all of the building that it is put into. Then it is gone.</summary>
public sealed class ParticleActivator : DravelObject
{
    /// <summary>In a second, for each tile of the building's width.</summary>
    const float SparksPerTile = 50;

    public required ParticleRenderer particleObject { get; init; }

    public required string openingSoundClip { get; init; }

    /// <param name="width">Of the building, in tiles.</param>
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
