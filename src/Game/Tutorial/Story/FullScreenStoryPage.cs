namespace Pellorin.Tutorial;

/// <summary>A page of the opening story: an animated drawing, and a sentence on most pages.</summary>
public abstract class FullScreenStoryPage : DravelObject
{
    const float EntranceTime = 0.75f, ExitTime = 0.5f;

    readonly CanvasGroup look = new();
    readonly SkeletonGraphic animator = new() { CatchesTouches = false };

    /// <summary>Raised when the page itself requests the next page of the opening story.</summary>
    public event EventHandler? CloseRequested;

    /// <summary>
    /// Whether the page currently handles taps itself, so that a tap does not continue with the next page of the opening story.
    /// </summary>
    public virtual bool IsCurrentlyHandlingTouchInternally => false;

    /// <summary>The page's sentence in a language that is written from left to right.</summary>
    /// <remarks>Its font size differs from that of <see cref="rightToLeft"/>.</remarks>
    public TextLocalization leftToRight { get; } = new();

    /// <summary>The page's sentence in a language that is written from right to left.</summary>
    /// <remarks>Its font size differs from that of <see cref="leftToRight"/>.</remarks>
    public TextLocalization rightToLeft { get; } = new();

    public TextLocalization properLocalization => _localization.isRTL ? rightToLeft : leftToRight;

    /// <summary>The label that types the page's sentence letter by letter. Null on a page without a sentence.</summary>
    public AnimatedText? properAnimatedText => properLocalization.SceneObject?.Get<AnimatedText>();

    public static void RegisterTemplates()
    {
        Templates.Add("InitialStory1", InitialStory1.Build);
        Templates.Add("InitialStory2_g*", _ => Narrate(new InitialStory2(), "story2"));
        Templates.Add("InitialStory3_g*", _ => Narrate(new InitialStory3(), "story3"));
        Templates.Add("InitialStory4_g*", _ => Narrate(new InitialStory4(), "story4"));
    }

    /// <summary>Starts the animation of the page's image, which stands still until then.</summary>
    public void ActivateAnimation() => animator.TimeScale = 1;

    public virtual async Task RunEntranceAnimationAsync()
    {
        SetAlpha(1);
        await Task.Delay(TimeSpan.FromSeconds(EntranceTime), App.Clock);
    }

    public virtual async Task RunExitAnimationAsync()
    {
        App.Tweens.Value(SceneObject, look.Alpha, 0, SetAlpha, ExitTime, Ease.InOutSine);
        await Task.Delay(TimeSpan.FromSeconds(ExitTime), App.Clock);
    }

    public virtual Task SetStoryText() => Task.CompletedTask;

    public void SetAlpha(float alpha) => look.Alpha = Math.Clamp(alpha, 0, 1);

    protected static int GetFullScreenStoryTestGroup() => FullScreenStoryContainer.AskForGroup();

    /// <param name="picture">The name of the page's animated figure.</param>
    /// <param name="words">The objects below the image, such as the sentence.</param>
    protected static SceneObject Build(FullScreenStoryPage page, string picture, params SceneObject[] words)
    {
        page.animator.Data = ResourceManager.GetSkeleton(picture, ResourceManager.SkeletonType.overlay);
        page.animator.State?.Set(0, "idle", loop: true);
        page.animator.State?.Set(1, "landing", loop: false); // Only the last page has a rocket, which lands once.
        page.animator.Step(0);
        page.animator.TimeScale = 0;
        var built = new SceneObject(picture, Box.Fill())
        {
            page.look,
            page,
            new SceneObject("Sky", Box.Fill(-40)) { new Picture(Kit.Sprite("sky")) { CatchesTouches = false } },
            new SceneObject("Stars", Box.Fill()) { new Stars(90) },
            new SceneObject("Picture", Box.Fill(new(20, 20, 20, 190))) { page.animator },
        };
        foreach (var part in words)
            built.Add(part);
        return built;
    }

    protected void RequestClose() => CloseRequested?.Invoke(this, EventArgs.Empty);

    static SceneObject Narrate(FullScreenStoryPage page, string picture) =>
        Build(page, picture, new SceneObject("Words", Words())
        {
            Sentence(page.leftToRight, 36, LanguageGroup.LTR), Sentence(page.rightToLeft, 38, LanguageGroup.RTL),
            new SceneObject("Next", Box.At(0, 4, 52, 52, Anchor.BottomRight)) { ScreenFrame.Pointer(pointsToStart: false) },
        });

    /// <summary>Returns the area for the page's sentence, which becomes narrower in a narrow window.</summary>
    static Box Words()
    {
        var words = Box.At(0, 40, 912, 150, Anchor.Bottom);
        words.Clearance = new(16, 0);
        return words;
    }

    static SceneObject Sentence(TextLocalization text, float fontSize, LanguageGroup group) => new("Text", Box.Fill(new(66, 0, 66, 0)))
    {
        new ObjectDeactivationBasedOnLanguage { languageGroup = group },
        new AnimatedText
        {
            FontSize = fontSize, SmallestSize = 24, Wraps = true, LineSpacing = 1.15f, IsBold = true, Color = Kit.Paper,
            Outline = new(4, Kit.Night),
        },
        text,
    };
}
