namespace Pellorin.Ui;

/// <summary>Keeps room in a page for what is not there yet, so that the page need not grow before the player's eyes.</summary>
sealed class LeastHeight(float height) : Widget, IContent
{
    public float AskedWidth => 0;

    public float AskedHeight(float width) => height;
}
