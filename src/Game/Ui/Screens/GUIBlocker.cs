namespace Pellorin.Ui;

/// <summary>An invisible layer that blocks touches while a tooltip is open, the game reloads, or the tutorial requires it.</summary>
/// <remarks>
/// While a tooltip is open, the layer covers only the city and its counters. Screens and popups stay usable, and their lists can be
/// scrolled. In the other cases, the layer covers everything.
/// </remarks>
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

    /// <summary>Stops blocking touches, no matter why they were blocked.</summary>
    void Free() => blockImage.Enabled = false;
}
