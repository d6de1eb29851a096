namespace Pellorin.Tutorial;

/// <summary>The first page of the opening story, which shows the land of Pellorin in earlier times and the name of the game.</summary>
public sealed class InitialStory1 : FullScreenStoryPage
{
    /// <summary>The time in seconds before the page asks the player to tap.</summary>
    const float LookTime = 4;

    SceneObject tapToContinue = null!;

    public static SceneObject Build()
    {
        var page = new InitialStory1();
        return Build(page, "story1",
            new SceneObject("Name", Box.Bottom(120, 88))
            {
                new Label { FontSize = 104, SmallestSize = 60, IsBold = true, Color = Kit.Paper, Outline = new(8, Kit.Night) },
                new TextLocalization("game_name"),
            },
            page.tapToContinue = new("TapToContinue", Box.Bottom(44, 22), active: false)
            {
                Kit.Caption(30), new TextLocalization("tap_to_continue"),
            });
    }

    public override Task RunEntranceAnimationAsync()
    {
        tapToContinue.Active = false;
        Delay(ShowTapToContinue, LookTime);
        return base.RunEntranceAnimationAsync();
    }

    public override Task RunExitAnimationAsync()
    {
        CancelDelay(ShowTapToContinue);
        return base.RunExitAnimationAsync();
    }

    void ShowTapToContinue() => tapToContinue.Active = true;
}
