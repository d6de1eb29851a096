using Pellorin.Scripting.Syntax;

namespace Pellorin.Core;

/// <summary>What a new session needs of the one before. It lives from the first scene to the end of the process.</summary>
public sealed class PersistanceScript : Component
{
    public static PersistanceScript Instance => Single<PersistanceScript>.Instance!;

    /// <summary>The last rules that the server sent in this process.</summary>
    public Script? ScriptAST { get; set; }

    /// <summary>Another city was visited in this process.</summary>
    public bool LoadAfterMapVisit { get; set; }

    /// <summary>Of the last game event. Each event takes the next one.</summary>
    public long LastSequenceNumber { get; set; } = long.MinValue;

    protected override Task OnCreated()
    {
        if (Instance != this)
            SceneObject.Destroy();
        return Task.CompletedTask;
    }

    protected override void OnStarted() => App.Scenes.Keep(SceneObject);
}
