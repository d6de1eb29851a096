namespace Pellorin.Tutorial;

/// <summary>
/// Hides the buttons and the counters for money and gems at the edges of the window from a new player, until the opening story has ended.
/// </summary>
public sealed class FrontUITrainingListener : LoadingStateHandler
{
    /// <summary>
    /// The minimum time in seconds for which the buttons and counters at the edges of the window stay hidden from a new player.
    /// </summary>
    const float ShortestTime = 8;

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        if (_player.xp > 0 || AppController.MAP_VISIT)
            return;
        SceneObject.Active = false;
        await Task.WhenAll(Task.Delay(TimeSpan.FromSeconds(ShortestTime), App.Clock), FullScreenStoryContainer.WaitUntilCompleted());
        if (!IsDestroyed)
            SceneObject.Active = true;
    }
}
