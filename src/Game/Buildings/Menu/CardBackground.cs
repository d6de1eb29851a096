using System.Numerics;

namespace Pellorin.Buildings;

/// <summary>
/// The background of a card in the build menu, which is grey while the tutorial does not let the player choose that card.
/// </summary>
sealed class CardBackground(MenuItemRenderer card) : Picture(Kit.Sprite("card"))
{
    protected override void Draw(Painter painter, in Matrix3x2 placement, in Color color) =>
        base.Draw(painter, placement, card.intractable ? color : color * Control.Grey);
}
