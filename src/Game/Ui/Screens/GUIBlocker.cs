namespace Pellorin.Ui;

/// <summary>
/// Takes the touches that are not meant now. While a card explains something, those are the ones for the city and its counters;
/// screens and popups go on, and their lists scroll. While the tutorial or a restart wants it, it takes all.
/// </summary>
public sealed class GUIBlocker : LoadingStateHandler
{
    readonly Picture blockImage = new(Color.Clear);
    readonly Canvas canvas = new() { Order = CanvasOrder.Blocker };

    public static SceneObject Build()
    {
        var blocker = new GUIBlocker();
        return new(nameof(GUIBlocker), Box.Fill()) { blocker.canvas, blocker.blockImage, blocker };
    }

    protected override void OnStarted()
    {
        Free();
        _tooltipManager.OnTooltipShow += (_, _) => Block(CanvasOrder.Blocker);
        _tooltipManager.OnTooltipHide += (_, _) => Free();
        _gameManager.OnStartingGameRestart += () => Block(CanvasOrder.BlockerOfAll);
        if (TrainingManager2.instance is { } training)
            training.OnBlockAllTouchChanged += (_, blocks) =>
            {
                if (blocks)
                    Block(CanvasOrder.BlockerOfAll);
                else
                    Free();
            };
    }

    protected override Task OnLoaderKilled()
    {
        Free();
        return base.OnLoaderKilled();
    }

    void Block(int order)
    {
        canvas.Order = order;
        blockImage.Enabled = true;
    }

    /// <summary>The latest word counts, whoever blocked before.</summary>
    void Free() => blockImage.Enabled = false;
}
