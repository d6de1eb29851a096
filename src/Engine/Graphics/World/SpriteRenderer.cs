using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Displays an image in the game world.</summary>
public sealed class SpriteRenderer : WorldGraphic
{
    public Sprite? Sprite { get; set; }

    /// <summary>The size to which the image is stretched, in drawing units, or null to display it in its own size.</summary>
    /// <remarks>The image's borders are not stretched.</remarks>
    public Vector2? Size { get; set; }

    protected internal override float Reach =>
        Sprite == null ? 0 : Size?.Length() ?? Vector2.Max(Sprite.Pivot, Sprite.Size - Sprite.Pivot).Length();

    protected internal override bool Covers(Vector2 point) => Sprite?.Covers(Size is { } size ? point * Sprite.Size / size : point) == true;

    protected internal override void Draw(Painter painter, in Matrix3x2 placement)
    {
        if (Sprite == null)
            return;
        if (Size is { } size)
            painter.Draw(Sprite, size, Matrix3x2.CreateTranslation(-Sprite.Pivot * size / Sprite.Size) * placement, Color);
        else
            painter.Draw(Sprite, placement, Color);
    }
}
