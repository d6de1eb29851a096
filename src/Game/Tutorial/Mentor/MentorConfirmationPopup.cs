namespace Pellorin.Tutorial;

/// <summary>Somebody asks a question with two answers.</summary>
public sealed class MentorConfirmationPopup : SimpleConfirmPopup
{
    readonly SkeletonGraphic skeleton = new() { CatchesTouches = false };

    public static SceneObject Build()
    {
        var popup = new MentorConfirmationPopup();
        return Build(popup, new SceneObject("Mentor", new Box(280, 240)) { popup.skeleton });
    }

    public override void Open(object? data)
    {
        base.Open(data);
        if (bundle?.GetValueOrDefault("mentor") is string mentor)
            skeleton.Data = ResourceManager.GetSkeleton(mentor, ResourceManager.SkeletonType.overlay);
        else
            skeleton.Data ??= MentorPopup.GetMentorCharacterSkeleton();
        skeleton.State?.Set(0, "idle", loop: true);
    }
}
