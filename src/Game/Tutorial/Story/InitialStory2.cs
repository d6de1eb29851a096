namespace Pellorin.Tutorial;

/// <summary>A page with a sentence that types itself. The first is about the storm.</summary>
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
