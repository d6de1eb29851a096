namespace Pellorin.Ui;

/// <summary>Builds the frame that all tooltips share: a small paper card with an arrow.</summary>
public static class TooltipFrame
{
    /// <summary>Builds a tooltip that contains the given parts.</summary>
    /// <param name="parts">The parts from top to bottom. The tooltip is as wide as they need, up to a limit.</param>
    public static SceneObject Build(BaseTooltip card, params SceneObject[] parts)
    {
        card.arrow = new("Arrow", new Box(40, 40) { IgnoresLayout = true })
        {
            // The arrow covers a part of the explained item, which the player may want to drag.
            new Picture(Kit.Sprite("tooltip-arrow")) { CatchesTouches = false },
        };
        var frame = new SceneObject(card.GetType().Name, new Box { MaxWidth = 420 }, active: false)
        {
            card,
            new CanvasGroup(),
            Kit.Picture("tooltip"),
            new Column { Padding = new(28, 22, 28, 26), Spacing = 10, Align = Anchor.Top },
        };
        foreach (var part in parts)
            frame.Add(part);
        frame.Add(card.arrow);
        return frame;
    }
}
