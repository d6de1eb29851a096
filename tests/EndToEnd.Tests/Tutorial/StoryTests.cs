/*
 * Plays the opening story as a new player would, with taps and simulated time, and checks the
 * pages on screen against the static flags of FullScreenStoryContainer. One test goes through all
 * four pages at reading pace and then starts the game again with and without experience. The other
 * abandons the story, restarts it and skips it with quick taps. The steps build on each other, so
 * the taps and waits must keep their order.
 */
namespace Pellorin.EndToEnd;

public sealed class StoryTests() : GameplayTest(isNew: true)
{
    static bool IsTold => App.Scenes.Find<FullScreenStoryContainer>() != null;

    static string[] Pages => [.. App.Scenes.FindAll<FullScreenStoryPage>().Select(page => page.GetType().Name)];

    /// <summary>
    /// Single throws unless exactly one page exists, so read this only once the previous page is
    /// gone.
    /// </summary>
    static AnimatedText? Sentence => App.Scenes.FindAll<FullScreenStoryPage>().Single().properAnimatedText;

    static string Image =>
        App.Scenes.FindAll<FullScreenStoryPage>().Single().SceneObject.GetInChildren<SkeletonGraphic>()!.Data!.Name;

    [Fact]
    public void A_player_without_experience_taps_through_the_story()
    {
        Assert.Equal((true, false, true),
            (FullScreenStoryContainer.isInitialized, FullScreenStoryContainer.isFinished, FullScreenStoryContainer.IsInNoMusicPhase));
        Assert.Equal(["InitialStory1"], Pages);
        var isOver = FullScreenStoryContainer.WaitUntilCompleted();
        HashSet<string> shown = [];

        foreach (var page in (string[])["InitialStory2", "InitialStory3", "InitialStory4"])
        {
            Tap();
            Pass(0.7);
            Tap(); // The page is still appearing, so this tap has no effect.
            Pass(1.4);
            Assert.Equal([page], Pages);
            // The sentence for the other reading direction is hidden.
            Assert.Equal(Sentence, App.Scenes.FindAll<AnimatedText>().Single(text => text.SceneObject.ActiveInHierarchy));
            Assert.True(Sentence!.GetAnimationActivity());
            Tap(); // Shows the complete sentence.
            Assert.False(Sentence!.GetAnimationActivity());
            Assert.NotEmpty(Sentence!.Text);
            // Add returns false for a duplicate, so the one set catches repeated sentences as well
            // as repeated images.
            Assert.True(shown.Add(Sentence!.Text) && shown.Add(Image), $"{page} repeats the sentence or the image of an earlier page.");
        }
        Assert.False(FullScreenStoryContainer.IsInNoMusicPhase);
        Tap();
        Pass(4);
        Assert.False(isOver.IsCompleted); // The animation of the landing ship is still running.
        Pass(1.5);
        Assert.True(isOver.IsCompleted);
        Assert.False(IsTold);

        // Experience is still zero here, so the story is told again although it was completed.
        StartGame();
        Assert.Equal((true, false), (IsTold, FullScreenStoryContainer.isFinished));
        Account.Xp = 1;
        StartGame();
        Assert.Equal((false, true), (IsTold, FullScreenStoryContainer.isFinished));
    }

    [Fact]
    public void An_unfinished_story_restarts_in_a_new_session_and_quick_taps_skip_it()
    {
        // Leaves the first page, so that finding it again below proves a restart.
        Tap();
        Pass(3);
        StartGame();
        Assert.Equal(["InitialStory1"], Pages);
        Assert.False(FullScreenStoryContainer.isFinished);

        // Five taps within a second skip the story.
        for (var i = 0; i < 8; i++)
            Tap();
        Assert.False(IsTold);
        Assert.False(FullScreenStoryContainer.IsInNoMusicPhase);
        Pass(3);
        // The story disappears at once, but isFinished only follows 3 to 4.5 seconds later.
        Assert.False(FullScreenStoryContainer.isFinished);
        Pass(1.5);
        Assert.True(FullScreenStoryContainer.isFinished);
    }

    void Tap() => Touch(new(640, 360), frames: 2);
}
