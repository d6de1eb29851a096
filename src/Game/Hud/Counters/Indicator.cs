namespace Pellorin.Hud;

/// <summary>The base class for the counters and buttons at the edges of the window, such as the money counter.</summary>
/// <remarks>
/// The game rules define for which player levels each of them is visible. The visibility is updated when the city has loaded and after each
/// celebration of a new level.
/// </remarks>
public abstract class Indicator : LoadingStateHandler
{
    const float Height = 46;

    int showLevel, hideLevel;

    /// <summary>The icon of the counter, which bounces when the displayed value changes.</summary>
    /// <remarks>Received items fly to this icon.</remarks>
    public Picture iconImage { get; } = new() { PreservesAspect = true, CatchesTouches = false };

    /// <summary>The free space between the value and the end of the counter, in design units.</summary>
    protected virtual float EndMargin => 14;

    protected Label indicatorText { get; } = Kit.Caption(24);

    /// <summary>
    /// Creates the counter's scene object: a panel of the given width, with an icon at its start and the value beside the icon.
    /// </summary>
    /// <param name="width">In design units.</param>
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

    /// <summary>Adds a small icon to the top of the counter's icon, such as a cup on the podium of the rank in the tournaments.</summary>
    protected void AddToIcon(string icon) => iconImage.SceneObject.Add(new SceneObject("Top", Box.At(0, 0, 34, 34, Anchor.Top))
    {
        new Picture(Kit.Sprite(icon)) { PreservesAspect = true, CatchesTouches = false },
    });

    protected override Task OnMapLoaded()
    {
        var name = GetType().Name;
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

    /// <summary>Returns the text that shows how full the warehouse is, such as "40 / 100".</summary>
    /// <param name="taken">The amount of stored goods, as shown to players: the number of items times the player's multiplier.</param>
    protected static string StorageText(int taken) =>
        Kit.Ratio(Math.Max(0, taken), _player.storageMaxCapacity * _player.resourceCountMultiplier);

    void ShowByLevel() => SceneObject.Active = showLevel <= _player.level && _player.level < hideLevel;
}
