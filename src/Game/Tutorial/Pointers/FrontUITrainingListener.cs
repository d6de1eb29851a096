namespace Pellorin.Tutorial;

/// <summary>Keeps what stands around the city away from players who have done nothing yet, until their ship has landed.</summary>
public sealed class FrontUITrainingListener : LoadingStateHandler
{
    /// <summary>In seconds.</summary>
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
