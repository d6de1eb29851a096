namespace Pellorin.Quests;

/// <summary>Displays a star for each step of an achievement.</summary>
/// <remarks>The stars are centered. Four or more stars form an arc, fewer stand in a line.</remarks>
sealed class AchievementStars : Widget
{
    const int Most = 5;
    const float Size = 36;

    /// <summary>The height of the arc that the stars form, in design units.</summary>
    const float topStartDistance = 14;

    readonly Picture[] starImages = [.. Enumerable.Range(0, Most).Select(_ => new Picture { PreservesAspect = true })];
    readonly SceneObject starsGrid = new("Grid", Box.Fill());

    public static SceneObject Build(AchievementStars stars)
    {
        foreach (var star in stars.starImages)
            stars.starsGrid.Add(new SceneObject("Star", new Box(Size, Size)) { star });
        return new("Stars", new Box(Size * Most, Size + topStartDistance)) { stars, stars.starsGrid };
    }

    /// <summary>
    /// Displays <paramref name="count"/> stars for the steps of an achievement, and marks the first <paramref name="full"/> stars as
    /// completed. If <paramref name="isNew"/> is true, the last completed star plays an animation.
    /// </summary>
    public void Show(int count, int full, bool isNew)
    {
        for (var i = 0; i < Most; i++)
        {
            var star = starImages[i].SceneObject;
            App.Tweens.Stop(star);
            (star.Transform.LocalScale, star.Transform.LocalRotation) = (Vector3.One, 0);
            star.Active = i < count;
            starImages[i].Sprite = Kit.Sprite(i < full ? "AchievementStar" : "Button_77");
            var isRaised = count < 4 || i != 0 && i != count - 1;
            star.Box.AnchoredPosition = new((i - (count - 1) / 2f) * Size, (isRaised ? topStartDistance : -topStartDistance) / 2);
            if (!isNew || i != full - 1)
                continue;
            App.Tweens.PunchScale(star, new(0.7f, 0.7f, 0), 2);
            App.Tweens.Rotate(star, 360, 2, Ease.InSine);
        }
    }
}
