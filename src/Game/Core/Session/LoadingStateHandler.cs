namespace Pellorin.Core;

/// <summary>
/// A component that takes part in the start of a session: it is told when scene "main" is there, when the city is built
/// and when the game proper begins. One that comes late gets the hook of the present state and those still to come.
/// </summary>
public abstract class LoadingStateHandler : DravelObject
{
    /// <summary>Overrides do their own work first and then return this one's task.</summary>
    protected override Task OnCreated()
    {
        // none in the first scene, and none while a reload tears the session down
        if (AppController.instance is not { } controller)
            return Task.CompletedTask;
        if (controller.loadingState <= AppController.LoadingStates.loaded)
            controller.StateChanged += AppController_StateChangedHandler;
        return SwitchToState(controller.loadingState);
    }

    protected virtual Task OnSceneLoaded() => Task.CompletedTask;

    protected virtual Task OnMapLoaded() => Task.CompletedTask;

    protected virtual Task OnLoaderKilled() => Task.CompletedTask;

    void AppController_StateChangedHandler(AppController sender, Events.StateChangeEventArgs args)
    {
        // not awaited: some hooks wait for what others do in theirs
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
