namespace Pellorin.Core;

/// <summary>
/// The component of the first scene, "preload". It starts the log and opens the scene "loading", which starts a session.
/// </summary>
/// <remarks>It also cancels a visit to another city that was still planned.</remarks>
public sealed class PreloadProcess : Component
{
    protected override Task OnCreated()
    {
        LoggerConfig.Init();
        // This cannot use UserPrefs, which needs the connection of a session. No session exists yet.
        App.Preferences.SetText("map_visit_name_" + Game.ReadConfig().connection, "");
        App.Scenes.Load("loading");
        return Task.CompletedTask;
    }
}
