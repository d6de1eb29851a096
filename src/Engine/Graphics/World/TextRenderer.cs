using System.Numerics;

namespace Pellorin.Engine;

/// <summary>A text in the world. Its anchor stands at the object's position, or in a box whose middle does.</summary>
public sealed class TextRenderer : WorldGraphic
{
    public TextLayout Text { get; init; } = new() { Anchor = Anchor.Center };

    protected internal override float Reach => Text.Text.Length == 0 ? 0 : Text.Box.Length() + Text.FontSize * (Text.Text.Length + 1);

    protected internal override void Draw(Painter painter, in Matrix3x2 placement) =>
        painter.Draw(Text, Matrix3x2.CreateTranslation(-Text.Box / 2) * placement, Color);
}
