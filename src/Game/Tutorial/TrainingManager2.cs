using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Tutorial;

/// <summary>What the scripted tutorial sees of the game, as "_tutorial".</summary>
public sealed class TrainingManager2 : LoadingStateHandler
{
    public static TrainingManager2? instance => Single<TrainingManager2>.Instance;

    /// <summary>The script holds the player's events back: they are neither sent nor stored.</summary>
    public bool networkEventsLocked { get; private set; }
}
