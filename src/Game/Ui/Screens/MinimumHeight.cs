namespace Pellorin.Ui;

/// <summary>
/// Gives a box a minimum height. This reserves space for content that appears later, so that the page does not grow while the player looks
/// at it.
/// </summary>
sealed class MinimumHeight(float height) : Widget, IContent
{
    public float PreferredWidth => 0;

    public float PreferredHeight(float width) => height;
}
