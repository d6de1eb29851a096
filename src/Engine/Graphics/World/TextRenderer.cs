using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Displays a text in the game world.</summary>
/// <remarks>
/// If the text has a box, the box is centered on the object's position. Otherwise the text is aligned to that position by its anchor.
/// </remarks>
public sealed class TextRenderer : WorldGraphic
{
    public TextLayout Text { get; init; } = new() { Anchor = Anchor.Center };

    protected internal override float Reach => Text.Text.Length == 0 ? 0 : Text.Box.Length() + Text.FontSize * (Text.Text.Length + 1);

    protected internal override void Draw(Painter painter, in Matrix3x2 placement) =>
        painter.Draw(Text, Matrix3x2.CreateTranslation(-Text.Box / 2) * placement, Color);
}
