using Pellorin.Buildings;
using Pellorin.Engine;

namespace Pellorin.Core;

/// <summary>Walks a session from an empty screen to the running game.</summary>
public sealed class AppController : DravelObject
{
    public enum LoadingStates
    {
        loadingUser,
        playerLoadBegan,
        requestPlayerLoadData,
        startInitPlayer,
        loadingScene,
        loadingMap,
        loaded,
        loaderKilled,
    }

    readonly Queue<(LoadingStates State, float Progress)> changes = new();
    bool isChanging;

    public static AppController? instance => Single<AppController>.Instance;

    public LoadingStates loadingState { get; private set; }

    public AssetsData assetsData { get; init; } = new();

    public event Events.StateChangeHandler? StateChanged;

    /// <summary>
    /// Moves the start on. A change made by a subscriber waits until all have heard of the present one, so that
    /// everybody gets every state, in order.
    /// </summary>
    /// <param name="progress">0 stands for the state's number.</param>
    public void ChangeState(LoadingStates loadingStates, float progress = 0)
    {
        changes.Enqueue((loadingStates, progress));
        if (isChanging)
            return;
        isChanging = true;
        while (changes.TryDequeue(out var change))
        {
            loadingState = change.State;
            var args = new Events.StateChangeEventArgs(change.State, change.Progress == 0 ? (float)change.State : change.Progress);
            StateChanged.Raise(handler => handler(this, args));
        }
        isChanging = false;
    }

    protected override void OnDestroyed() => StateChanged = null;
}
