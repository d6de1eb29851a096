namespace Pellorin.Ui;

/// <summary>Tells which achievement was reached.</summary>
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
