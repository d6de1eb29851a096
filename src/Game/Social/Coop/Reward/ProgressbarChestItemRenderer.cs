namespace Pellorin.Social;

/// <summary>A chest above the progress bar of the ship race, placed at the score that a tribe needs to earn the chest.</summary>
public sealed class ProgressbarChestItemRenderer : DravelObject
{
    readonly TextLocalization scoreText = new();
    int score;

    /// <summary>Creates the view of the chest with the given index, at the given position along the progress bar (from 0 to 1).</summary>
    /// <param name="index">The smallest chest has the index 0.</param>
    /// <param name="size">The size of the chest's image, in design units.</param>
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
            // The score of the last chest is moved to the left, so that it does not extend beyond the bar.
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
