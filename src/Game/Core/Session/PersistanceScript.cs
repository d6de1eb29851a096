using Pellorin.Scripting.Syntax;

namespace Pellorin.Core;

/// <summary>Keeps data that a new session needs from the previous one, such as the game rules.</summary>
/// <remarks>The component exists from the first scene until the process ends.</remarks>
public sealed class PersistanceScript : Component
{
    public static PersistanceScript Instance => Single<PersistanceScript>.Instance!;

    /// <summary>The latest game rules that the server has sent since the process started, or null if it has sent none.</summary>
    public Script? ScriptAST { get; set; }

    /// <summary>
    /// Whether the player has visited another city since the process started. Later sessions then do not sign the player in with the
    /// platform account again.
    /// </summary>
    public bool LoadAfterMapVisit { get; set; }

    /// <summary>
    /// The sequence number of the player's latest action. The server uses it to detect actions that it has already received.
    /// </summary>
    /// <remarks>The next action gets the next number.</remarks>
    public long LastSequenceNumber { get; set; } = long.MinValue;

    protected override Task OnCreated()
    {
        if (Instance != this)
            SceneObject.Destroy();
        return Task.CompletedTask;
    }

    protected override void OnStarted() => App.Scenes.Keep(SceneObject);
}
