namespace Pellorin.Core;

/// <summary>Holds the pictures that a scene brings along. Nothing in the game uses it.</summary>
public sealed class SpriteSheetGenerator : Component
{
    public List<ITexture> textures { get; init; } = [];
}
