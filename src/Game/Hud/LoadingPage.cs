using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Hud;

/// <summary>Covers the start of a session, and ends it: once the city is there it goes, and the game begins.</summary>
public sealed class LoadingPage : DravelObject
{
    /// <summary>The load goes to another player's city, or comes back from one.</summary>
    public static bool MapVisitLoadingMode { get; set; }

    /// <summary>A load has failed and is tried again.</summary>
    public static bool Retrying { get; set; }

    protected override void OnStarted() => _appController.StateChanged += AppController_StateChangedHandler;

    void AppController_StateChangedHandler(AppController sender, Events.StateChangeEventArgs args)
    {
        if (args.loadingState == AppController.LoadingStates.loaded)
            Delay(Killed, 0.05f);
    }

    void Killed()
    {
        if (AppController.instance is not { } controller)
            return; // a reload has ended the session: its next one brings a new page
        controller.StateChanged -= AppController_StateChangedHandler;
        App.Scenes.Unload("loading");
        controller.ChangeState(AppController.LoadingStates.loaderKilled);
        if (MapVisitLoadingMode)
            MapVisitBlurHandler.instance?.StartFadeInAnimation();
    }
}
