using System.Numerics;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>Dims what lies behind a popup, and blurs it as much as it dims it.</summary>
sealed class PopupBlure() : Picture(Kit.Night)
{
    protected override void Draw(Painter painter, in Matrix3x2 placement, in Color color)
    {
        painter.Blur(color.A / PopupManager.overlayAlpha);
        base.Draw(painter, placement, color);
    }
}
