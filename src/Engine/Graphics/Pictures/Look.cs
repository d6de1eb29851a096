namespace Pellorin.Engine;

/// <summary>The variants in which an image can be drawn, such as grey or as a white silhouette.</summary>
/// <remarks>They change the image in ways that are not possible with a tint.</remarks>
public enum Look
{
    Plain,
    Grey,
    Sepia,

    /// <summary>The silhouette of the image in white, which can be tinted in any color.</summary>
    White,

    /// <summary>
    /// The white silhouette of the image, slightly enlarged on all sides, which is drawn behind the image as its outline.
    /// </summary>
    Outline,
}
