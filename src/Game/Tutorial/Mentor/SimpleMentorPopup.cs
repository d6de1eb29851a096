/*
 * Feeds a queue of text keys through one label. Open fills the queue from the popup's data, shows
 * the first text and starts the character's entrance animation. Taps on the button and on the
 * overlay share one handler, which completes a running text animation, shows the next text or
 * closes the popup.
 */
namespace Pellorin.Tutorial;

/// <summary>A popup in which the mentor or another character shows a few messages, one after another.</summary>
public sealed class SimpleMentorPopup : BasePopup
{
    readonly SkeletonGraphic skeleton = new() { CatchesTouches = false };
    readonly TextLocalization messageText = new();
    readonly AnimatedText text = new() { FontSize = 28, SmallestSize = 18, Wraps = true, Color = Kit.Ink };
    readonly Button okButton = new();
    Queue<string> messages = [];

    protected override bool overlayAlwaysEnabled => true;

    public static SceneObject Build()
    {
        var popup = new SimpleMentorPopup();
        return PopupFrame.Build(popup, null,
            new SceneObject("Mentor", new Box(300, 228)) { popup.skeleton },
            new SceneObject("Message", Box.Top(130)) { popup.text, popup.messageText },
            PopupFrame.Buttons(Kit.Button("green", new("ok_button"), popup.okButton)));
    }

    /// <summary>Shows the first of the messages that the given data contains.</summary>
    /// <remarks>The messages are all entries whose keys start with "message", sorted by key.</remarks>
    public override void Open(object? data)
    {
        base.Open(data);
        // Ordinal order compares characters, so "message_2" follows "message_1", but "message_10"
        // would come before "message_2". A matching value that is not a string fails the cast.
        messages = new((bundle ?? []).Where(entry => entry.Key.StartsWith("message")).OrderBy(entry => entry.Key, StringComparer.Ordinal)
            .Select(entry => (string)entry.Value));
        if (messages.Count == 0)
            throw new ArgumentException("A mentor needs a \"message\".");
        ShowNextMessage();
        // The atlas counts only if a mentor is named, and must exactly match a SkeletonType member
        // such as "world", or Enum.Parse throws.
        skeleton.Data = bundle?.GetValueOrDefault("mentor") is string mentor
            ? ResourceManager.GetSkeleton(mentor, bundle.GetValueOrDefault("mentorAtlas") is string atlas
                ? Enum.Parse<ResourceManager.SkeletonType>(atlas) : ResourceManager.SkeletonType.overlay)
            : MentorPopup.GetMentorCharacterSkeleton();
        skeleton.State?.Set(0, "appearing", loop: false).MixDuration = 0;
        skeleton.State?.Queue(0, "idle", loop: true);
    }

    protected override void OnStarted()
    {
        okButton.Clicked += OkButton_ClickedHandler;
        okButton.IsHarmless = overlay!.IsHarmless = true;
    }

    protected override void OverlayClicked() => OkButton_ClickedHandler();

    void OkButton_ClickedHandler()
    {
        // The queue holds only texts not yet shown: with two messages, one remains after Open, the
        // next completed tap shows it, and another closes the popup.
        if (text.GetAnimationActivity())
            text.CutAnimation();
        else if (messages.Count > 0)
            ShowNextMessage();
        else
            Close();
    }

    void ShowNextMessage() => messageText.SetText(true, messages.Dequeue(), []);
}
