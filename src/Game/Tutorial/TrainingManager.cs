using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Tutorial;

/// <summary>Leads a new player through the first steps.</summary>
public sealed class TrainingManager : LoadingStateHandler
{
    public delegate void LevelupEndsHandler();

    public static TrainingManager? instance => Single<TrainingManager>.Instance;

    /// <summary>The tutorial holds back the rest of the game. Without one nothing is locked.</summary>
    public static bool IsLocked => instance is { locked: true };

    public bool locked => false;

    /// <summary>A new level has been celebrated.</summary>
    public event LevelupEndsHandler? OnLevelupEnds;

    public void RaiseLevelupEnds() => OnLevelupEnds.Raise(handler => handler());
}
