namespace Pellorin.Tutorial;

/// <summary>A popup in which the mentor or another character asks the player a question with two possible answers.</summary>
/// <remarks>The popup's data can contain the texts of the two buttons, as "accept" and "cancel".</remarks>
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
        acceptText.SetText(true, bundle?.GetValueOrDefault("accept") as string ?? "yes_button");
        cancelText.SetText(true, bundle?.GetValueOrDefault("cancel") as string ?? "no_button");
        if (bundle?.GetValueOrDefault("mentor") is string mentor)
            skeleton.Data = ResourceManager.GetSkeleton(mentor, ResourceManager.SkeletonType.overlay);
        else
            skeleton.Data ??= MentorPopup.GetMentorCharacterSkeleton();
        skeleton.State?.Set(0, "idle", loop: true);
    }
}
