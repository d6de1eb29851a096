namespace Pellorin.Tutorial;

/// <summary>The intro story.</summary>
public static class FullScreenStoryContainer
{
    /// <summary>It is known whether the story is to be told.</summary>
    public static bool isInitialized { get; private set; }

    public static bool isFinished { get; private set; }

    /// <summary>Its beginning is told in silence.</summary>
    public static bool IsInNoMusicPhase { get; internal set; } = true;

    public static Task WaitUntilCompleted() => Task.CompletedTask;

    /// <summary>Tells it to players who have done nothing yet.</summary>
    public static void Init()
    {
        isInitialized = isFinished = true;
        IsInNoMusicPhase = false;
    }
}
