namespace Pellorin.Core;

/// <summary>The base class of components that must be notified of the steps in which a session starts.</summary>
/// <remarks>
/// Its methods are called when the city can be built, when it is built, and when the game starts. A component that is created later
/// receives the current state and the following ones.
/// </remarks>
public abstract class LoadingStateHandler : DravelObject
{
    /// <summary>Subscribes to the steps in which the session starts. An override must call this method last and return its task.</summary>
    protected override Task OnCreated()
    {
        // There is no AppController in the first scene, nor while a reload destroys the session.
        if (AppController.instance is not { } controller)
            return Task.CompletedTask;
        if (controller.loadingState <= AppController.LoadingStates.loaded)
            controller.StateChanged += AppController_StateChangedHandler;
        return SwitchToState(controller.loadingState);
    }

    /// <summary>Called when the player's data and the main scene are loaded, so that the city can be built.</summary>
    protected virtual Task OnSceneLoaded() => Task.CompletedTask;

    /// <summary>Called when the city is built, while the loading page is still visible.</summary>
    protected virtual Task OnMapLoaded() => Task.CompletedTask;

    /// <summary>Called when the loading page has closed and the game starts.</summary>
    protected virtual Task OnLoaderKilled() => Task.CompletedTask;

    void AppController_StateChangedHandler(AppController sender, Events.StateChangeEventArgs args)
    {
        // Do not wait for the task. Some components wait in it for the work that other components do in the same state.
        if (!IsDestroyed)
            _ = SwitchToState(args.loadingState);
    }

    async Task SwitchToState(AppController.LoadingStates loadingState)
    {
        try
        {
            switch (loadingState)
            {
                case AppController.LoadingStates.loadingMap:
                    await OnSceneLoaded();
                    break;
                case AppController.LoadingStates.loaded:
                    await OnMapLoaded();
                    break;
                case AppController.LoadingStates.loaderKilled:
                    if (AppController.instance is { } controller)
                        controller.StateChanged -= AppController_StateChangedHandler;
                    await OnLoaderKilled();
                    break;
            }
        }
        catch (Exception error)
        {
            Qeltlogger.LogException(error);
        }
    }
}
