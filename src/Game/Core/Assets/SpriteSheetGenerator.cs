namespace Pellorin.Core;

/// <summary>A component that holds the textures of a scene. Nothing in the game uses it.</summary>
public sealed class SpriteSheetGenerator : Component
{
    public List<ITexture> textures { get; init; } = [];
}
