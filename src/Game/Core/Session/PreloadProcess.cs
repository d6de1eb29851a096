namespace Pellorin.Core;

/// <summary>The first scene: it opens the log, drops a visit that was still pending, and hands over to scene "loading".</summary>
public sealed class PreloadProcess : Component
{
    protected override Task OnCreated()
    {
        LoggerConfig.Init();
        // not through UserPrefs, which asks the controller for the connection
        App.Preferences.SetText("map_visit_name_" + Game.ReadConfig().connection, "");
        App.Scenes.Load("loading");
        return Task.CompletedTask;
    }
}
