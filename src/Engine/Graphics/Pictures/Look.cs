namespace Pellorin.Engine;

/// <summary>Ways to show a picture that a tint alone cannot do.</summary>
public enum Look
{
    Plain,
    Grey,
    Sepia,

    /// <summary>The bare shape in white, to be tinted.</summary>
    White,

    /// <summary>The shape in white, a little larger on all sides: drawn below the picture, it is an outline.</summary>
    Outline,
}
