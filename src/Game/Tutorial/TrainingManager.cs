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

    /// <summary>How often the game has been played on this device.</summary>
    public int numRun { get; private set; }

    public TrainingData trainingData { get; set; } = new();

    public event Events.TrainingStepChanged? StepChanged;

    /// <summary>A new level has been celebrated.</summary>
    public event LevelupEndsHandler? OnLevelupEnds;

    /// <summary>Without a tutorial, every step.</summary>
    public bool PassedFrom(string targetStep) => true;

    public void OnStepFinished(TrainingStep step, TrainingStep next) => StepChanged.Raise(handler => handler(this, new(step, next)));

    public void RaiseLevelupEnds() => OnLevelupEnds.Raise(handler => handler());

    protected override Task OnLoaderKilled()
    {
        numRun = App.Preferences.GetNumber("numberOfRuns") + 1;
        App.Preferences.SetNumber("numberOfRuns", numRun);
        _ = new StartUpEventManager(this);
        return base.OnLoaderKilled();
    }
}
