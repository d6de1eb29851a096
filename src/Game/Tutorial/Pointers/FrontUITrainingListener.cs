namespace Pellorin.Tutorial;

/// <summary>
/// Hides the buttons and counters around the city from a new player until the opening story has ended with the landing of the spaceship.
/// </summary>
public sealed class FrontUITrainingListener : LoadingStateHandler
{
    /// <summary>The minimum time for which the buttons and counters around the city stay hidden from a new player, in seconds.</summary>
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
