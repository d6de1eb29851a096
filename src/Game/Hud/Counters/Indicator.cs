namespace Pellorin.Hud;

/// <summary>
/// One of the counters around the city. The rules say from which of the player's levels to which each class shows; that is
/// looked at when the city is there, and after each celebration of a new level.
/// </summary>
public abstract class Indicator : LoadingStateHandler
{
    const float Height = 46;

    int showLevel, hideLevel;

    /// <summary>Items fly to it, and it jumps when the value changes.</summary>
    public Picture iconImage { get; } = new() { PreservesAspect = true, CatchesTouches = false };

    /// <summary>What is kept free after the value.</summary>
    protected virtual float EndMargin => 14;

    protected Label indicatorText { get; } = Kit.Caption(24);

    /// <summary>A plate with the icon at its beginning and the value beside it.</summary>
    public virtual SceneObject Build(string icon, float width)
    {
        iconImage.Sprite = Kit.Sprite(icon);
        return new(GetType().Name, new Box(width, Height))
        {
            this,
            Kit.Picture("counter"),
            new SceneObject("Value", Box.Fill(new(50, 3, EndMargin, 5))) { indicatorText },
            new SceneObject("Icon", Box.At(-5, 1, 54, 54, Anchor.Left)) { iconImage },
        };
    }

    protected override Task OnMapLoaded()
    {
        var name = new Variant(GetType().Name);
        showLevel = _scriptEngine.EvaluateFormula("get_indicator_show_level", ("t", name)).AsInt;
        hideLevel = _scriptEngine.EvaluateFormula("get_indicator_hide_level", ("t", name)).AsInt;
        ShowByLevel();
        _trainingManager.OnLevelupEnds += Indicator_OnLevelupCheck;
        return Task.CompletedTask;
    }

    protected virtual void Indicator_OnLevelupCheck() => ShowByLevel();

    protected virtual void UpdateLabel(string text) => indicatorText.Text = text;

    protected void PunchAnimation() => Punch(iconImage.SceneObject);

    internal static void Punch(SceneObject thing)
    {
        App.Tweens.StopPunches(thing);
        App.Tweens.PunchScale(thing, new(0.4f, 0.4f, 0), 0.5f);
    }

    /// <summary>The room that is taken in the warehouse, as players count it.</summary>
    protected static string StorageText(int taken) =>
        Kit.Ratio(Math.Max(0, taken), _player.storageMaxCapacity * _player.resourceCountMultiplier);

    void ShowByLevel() => SceneObject.Active = showLevel <= _player.level && _player.level < hideLevel;
}
