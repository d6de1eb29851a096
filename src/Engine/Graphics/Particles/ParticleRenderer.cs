using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Displays a particle effect, such as smoke, in the game world, and restarts it each time the object is activated.</summary>
public sealed class ParticleRenderer : WorldGraphic, IFrameHook
{
    public Particles Particles { get; init; } = new();

    protected internal override void OnActivated()
    {
        base.OnActivated();
        Particles.Restart();
    }

    public void OnFrame() => Particles.Step(App.DeltaTime);

    protected internal override float Reach => Particles.Reach;

    protected internal override void Draw(Painter painter, in Matrix3x2 placement) => Particles.Draw(painter, placement, Color);
}
