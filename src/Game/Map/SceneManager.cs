using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Tutorial;

namespace Pellorin.Map;

/// <summary>Builds the city from the player's data.</summary>
public sealed class SceneManager : LoadingStateHandler
{
    public delegate void EarthTouchHandler();

    public static SceneManager? instance => Single<SceneManager>.Instance;

    /// <summary>A tap on open ground: what is selected lets go.</summary>
    public static event EarthTouchHandler? OnEarthTouch;

    public MapElementsCollection mapElements { get; } = new();

    public void DispatchEarthTouch(bool passTrainingLock)
    {
        if (passTrainingLock || !TrainingManager.IsLocked)
            OnEarthTouch.Raise(handler => handler());
    }

    protected override Task OnSceneLoaded()
    {
        _appController.ChangeState(AppController.LoadingStates.loaded);
        return base.OnSceneLoaded();
    }
}
