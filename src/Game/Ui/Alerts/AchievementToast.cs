namespace Pellorin.Ui;

/// <summary>A toast (a short message at the lower edge of the window) that congratulates the player on an achievement.</summary>
public sealed class AchievementToast : DefaultToast
{
    public static SceneObject Build() => Build(new AchievementToast());

    public override void SetData(ToastQueueData request)
    {
        base.SetData(request);
        if (bundle?.TryGetValue("text", out var key) == true)
            bodyText.SetText(true, "achievement_toast_message", _localization.GetString((string)key));
    }
}
