using Pellorin.Buildings;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Players;

namespace Pellorin.Tutorial;

/// <summary>Leads a new player through the first steps.</summary>
public sealed class TrainingManager : LoadingStateHandler
{
    public delegate void LevelupEndsHandler();

    public static TrainingManager? instance => Single<TrainingManager>.Instance;

    /// <summary>The tutorial holds back the rest of the game. Without one nothing is locked.</summary>
    public static bool IsLocked => instance is { locked: true };

    /// <summary>The key of the current step; empty when there is none.</summary>
    public string currentStepKey { get; set; } = "";

    public bool locked => TrainingManager2.instance is { locked: true }
        || !_appController.skipTraining && currentStepKey != "" && trainingData.steps.GetValueOrDefault(currentStepKey)
            is not { type: TrainingStep.Types.wait or TrainingStep.Types.task, locked: false };

    /// <summary>How often the game has been played on this device.</summary>
    public int numRun { get; private set; }

    public TrainingData trainingData { get; set; } = new();

    public event Events.TrainingStepChanged? StepChanged;

    /// <summary>It knows whether there is something to lead the player through.</summary>
    public event Events.LoadCompleteHandler? LoadComplete;

    /// <summary>The celebration of a new level begins.</summary>
    public event LevelupEndsHandler? OnLevelupStarts;

    /// <summary>A new level has been celebrated.</summary>
    public event LevelupEndsHandler? OnLevelupEnds;

    /// <summary>Without a tutorial, every step.</summary>
    public bool PassedFrom(string targetStep) => true;

    public void OnStepFinished(TrainingStep step, TrainingStep next) => StepChanged.Raise(handler => handler(this, new(step, next)));

    public void RaiseLevelupEnds() => OnLevelupEnds.Raise(handler => handler());

    /// <summary>Every building tells how it gets on.</summary>
    public void BuildingStateChangeHandler(Building sender, BuildingEvent.StateArgs args)
    {
    }

    protected override Task OnLoaderKilled()
    {
        numRun = App.Preferences.GetNumber("numberOfRuns") + 1;
        App.Preferences.SetNumber("numberOfRuns", numRun);
        _ = new StartUpEventManager(this);
        _player.LevelUp += Player_LevelUpHandler;
        LoadComplete.Raise(handler => handler(this));
        return base.OnLoaderKilled();
    }

    /// <summary>What brought the experience goes on first. It is told again with each gain until the level has risen.</summary>
    void Player_LevelUpHandler(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        CancelDelay(RaiseLevel);
        Delay(RaiseLevel, 0);
    }

    void RaiseLevel()
    {
        OnLevelupStarts.Raise(handler => handler());
        _scriptEngine.FireEvent(new("player", _player, "OnLevelUp"));
        RaiseLevelupEnds();
        if (_player.xp >= _player.maxXp)
            Delay(RaiseLevel, 0);
    }
}
