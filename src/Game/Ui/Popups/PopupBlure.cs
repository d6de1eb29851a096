namespace Pellorin.Ui;

/// <summary>Blurs and darkens the scene behind a popup or page.</summary>
/// <remarks>The effect grows with the opacity of the overlay.</remarks>
sealed class PopupBlure() : Picture(Color.Parse("#0c0630"))
{
    const float Darkness = 0.5f;

    protected override void Draw(Painter painter, in Matrix3x2 placement, in Color color)
    {
        var strength = color.A / PopupManager.overlayAlpha;
        painter.Blur(strength);
        base.Draw(painter, placement, color with { A = strength * Darkness });
    }
}
