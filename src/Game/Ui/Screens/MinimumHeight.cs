namespace Pellorin.Ui;

/// <summary>Gives a layout box a minimum height, to reserve space for content that appears later.</summary>
/// <remarks>The page then does not grow while the player looks at it.</remarks>
sealed class MinimumHeight(float height) : Widget, IContent
{
    public float Height { get; set; } = height;

    public float PreferredWidth => 0;

    public float PreferredHeight(float width) => Height;
}
