namespace Pellorin.Ui;

/// <summary>Blurs what lies behind a popup and makes it darker, as much as the overlay is there. The colours stay.</summary>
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
