namespace Pellorin.Social;

/// <summary>A chest above the bar, at the score that earns it.</summary>
public sealed class ProgressbarChestItemRenderer : DravelObject
{
    readonly TextLocalization scoreText = new();
    int score;

    /// <param name="index">From 0, the smallest chest.</param>
    /// <param name="place">From 0 to 1 along the bar.</param>
    /// <param name="size">Of the picture.</param>
    public static SceneObject Build(int index, float place, float size)
    {
        var chest = new ProgressbarChestItemRenderer();
        var label = Kit.Caption(20);
        var isLast = place >= 1;
        if (isLast)
            label.Anchor = Anchor.Right;
        return new($"Chest {index + 1}", new Box(size, size) { AnchorMin = new(place, 0), AnchorMax = new(place, 0), Pivot = new(0.5f, 0) })
        {
            chest,
            new Picture(Kit.Sprite($"chest-{index + 1}")) { PreservesAspect = true },
            // the last number stays within the bar
            new SceneObject("Score", Box.At(isLast ? -51 : 0, -27, 90, 30, Anchor.Bottom)) { label, chest.scoreText },
        };
    }

    public int GetScore() => score;

    public void SetData(int score)
    {
        this.score = score;
        scoreText.SetText(false, Kit.Number(score));
    }
}
