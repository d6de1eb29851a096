using System.Numerics;

namespace Pellorin.Buildings;

/// <summary>What a card of the build menu is drawn on: as grey as a locked button while the tutorial holds the card back.</summary>
sealed class CardPaper(MenuItemRenderer card) : Picture(Kit.Sprite("card"))
{
    protected override void Draw(Painter painter, in Matrix3x2 placement, in Color color) =>
        base.Draw(painter, placement, card.intractable ? color : color * Control.Grey);
}
