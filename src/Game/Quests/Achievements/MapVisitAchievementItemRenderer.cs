namespace Pellorin.Quests;

/// <summary>A row in the list of achievements of another player whose city is visited.</summary>
/// <remarks>The row shows which steps that player has reached.</remarks>
public sealed class MapVisitAchievementItemRenderer : BaseItemRenderer
{
    public const float Height = 116;

    readonly Picture icon = new() { PreservesAspect = true };
    readonly TextLocalization headerText = new();
    readonly AchievementStars stars = new();
    SceneObject starsGrid = null!, achievementCompletedImage = null!;

    public static SceneObject Build()
    {
        var row = new MapVisitAchievementItemRenderer();
        return Kit.RowCard(row,
            new("Icon", new Box(80, 80)) { row.icon },
            new("Texts", Box.Fill()) { new Column { Align = Anchor.Left }, Kit.Line(row.headerText, 24, 60) },
            (row.starsGrid = AchievementStars.Build(row.stars)),
            (row.achievementCompletedImage = Kit.Icon("cup", 72)));
    }

    /// <param name="data">An <see cref="AchievementData"/>.</param>
    public override void SetData(object data)
    {
        var achievement = (AchievementData)data;
        var count = achievement.SubAchievements.Count;
        // There is no current step if all steps are reached but not all rewards are collected.
        var key = achievement.currentKey is { Length: > 0 } current ? current : achievement.SubAchievements.Keys.LastOrDefault();
        if (key == null)
        {
            Qeltlogger.LogError(" Collectable achivement not found. ");
            return;
        }
        headerText.SetText(true, key + "_header", []);
        icon.Sprite = Kit.Sprite(achievement.icon);
        var isCompleted = achievement.progress >= achievement.SubAchievements[key].stepCount && achievement.collectedRewards >= count;
        achievementCompletedImage.Active = isCompleted;
        starsGrid.Active = !isCompleted;
        stars.Show(count, achievement.SubAchievements.Values.Count(step => step.stepCount <= achievement.progress), isNew: false);
    }
}
