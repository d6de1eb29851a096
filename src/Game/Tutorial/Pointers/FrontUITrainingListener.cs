namespace Pellorin.Tutorial;

/// <summary>Hides the buttons and the counters at the edges of the window from a new player during the first seconds of the game.</summary>
public sealed class FrontUITrainingListener : LoadingStateHandler
{
    /// <summary>The time in seconds for which the buttons and counters at the edges of the window stay hidden from a new player.</summary>
    const float HiddenTime = 8;

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        if (_player.xp > 0 || AppController.MAP_VISIT)
            return;
        SceneObject.Active = false;
        await Task.Delay(TimeSpan.FromSeconds(HiddenTime), App.Clock);
        if (!IsDestroyed)
            SceneObject.Active = true;
    }
}
