namespace Pellorin.Tutorial;

/// <summary>A page of the opening story with a sentence that is typed letter by letter.</summary>
/// <remarks>The second page, about the storm of stars, uses this class directly.</remarks>
/// <param name="number">The number of the page, from 1.</param>
public class InitialStory2(int number = 2) : FullScreenStoryPage
{
    public override async Task SetStoryText()
    {
        await Task.Delay(TimeSpan.FromSeconds(1), App.Clock);
        if (IsDestroyed)
            return;
        if (properAnimatedText is { } text)
            text.delayMilliSeconds = 30;
        properLocalization.SetText(true, $"initial_story_{number}_g{GetFullScreenStoryTestGroup()}", []);
    }
}
