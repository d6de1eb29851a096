using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Scripting;
using Pellorin.Tutorial;
using Pellorin.Ui;

namespace Pellorin.Hud;

/// <summary>
/// One of the counters around the city. The rules say from which of the player's levels to which each class shows; that is
/// looked at when the city is there, and after each celebration of a new level.
/// </summary>
public abstract class Indicator : LoadingStateHandler
{
    int showLevel, hideLevel;

    /// <summary>What the counter's items fly to.</summary>
    public Picture iconImage { get; init; } = new() { PreservesAspect = true };

    protected Label? indicatorText { get; init; }

    protected override Task OnMapLoaded()
    {
        var name = new Variant(GetType().Name);
        showLevel = _scriptEngine.EvaluateFormula("get_indicator_show_level", ("t", name)).AsInt;
        hideLevel = _scriptEngine.EvaluateFormula("get_indicator_hide_level", ("t", name)).AsInt;
        Indicator_OnLevelupCheck();
        _trainingManager.OnLevelupEnds += Indicator_OnLevelupCheck;
        return Task.CompletedTask;
    }

    protected virtual void Indicator_OnLevelupCheck() =>
        SceneObject.Active = showLevel <= _player.level && _player.level < hideLevel;

    /// <summary>Digits are written as the language does.</summary>
    protected virtual void UpdateLabel(string text) => indicatorText?.Text = _localization.GetNumbers(text, extended: false);

    /// <summary>The icon jumps: its number has changed.</summary>
    protected void PunchAnimation() => Punch(iconImage.SceneObject);

    internal static void Punch(SceneObject icon)
    {
        App.Tweens.StopPunches(icon);
        App.Tweens.PunchScale(icon, new(0.5f, 0.5f, 0), 0.6f);
    }
}
