namespace Pellorin.Engine;

/// <summary>The variants in which an image can be drawn. They change the image in ways that are not possible with a tint.</summary>
public enum Look
{
    Plain,
    Grey,
    Sepia,

    /// <summary>The silhouette of the image in white, which can be tinted in any colour.</summary>
    White,

    /// <summary>The white silhouette of the image, slightly enlarged on all sides. Drawn behind the image, it forms an outline.</summary>
    Outline,
}
