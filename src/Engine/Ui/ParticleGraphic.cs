using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Draws moving particles around the middle of a box.</summary>
/// <remarks>The particles start when the object is activated. Touches go through them.</remarks>
public sealed class ParticleGraphic : Graphic, IFrameHook
{
    public ParticleGraphic() => CatchesTouches = false;

    public Particles Particles { get; init; } = new();

    protected internal override void OnActivated() => Particles.Restart();

    public void OnFrame() => Particles.Step(App.DeltaTime);

    protected internal override void Draw(Painter painter, in Matrix3x2 placement, in Color color) =>
        Particles.Draw(painter, Matrix3x2.CreateTranslation(Box.ActualSize / 2) * placement, color);
}
