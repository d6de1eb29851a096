namespace Pellorin.Tutorial;

/// <summary>Shows an object of the user interface only to players of certain levels. Nothing in the game uses it.</summary>
public sealed class ButtonActivator : LoadingStateHandler
{
    public int activeLevel { get; init; } = 3;

    /// <summary>The first player level at which the object is hidden again.</summary>
    public int deactiveLevel { get; init; } = int.MaxValue;

    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        Show();
        if (_player.level < activeLevel || deactiveLevel != int.MaxValue)
            _trainingManager.OnLevelupEnds += Show;
    }

    protected override void OnDestroyed()
    {
        if (TrainingManager.instance is { } training)
            training.OnLevelupEnds -= Show;
    }

    void Show() => SceneObject.Active = _player.level >= activeLevel && _player.level < deactiveLevel;
}
