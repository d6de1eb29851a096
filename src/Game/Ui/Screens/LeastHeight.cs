namespace Pellorin.Ui;

/// <summary>
/// Gives a box a minimum height. This reserves space for content that appears later, so that the page does not grow while the player looks
/// at it.
/// </summary>
sealed class LeastHeight(float height) : Widget, IContent
{
    public float AskedWidth => 0;

    public float AskedHeight(float width) => height;
}
