namespace Pellorin.Tutorial;

/// <summary>The intro story.</summary>
public static class FullScreenStoryContainer
{
    /// <summary>Tells it to players who have done nothing yet.</summary>
    public static void Init()
    {
    }
}
