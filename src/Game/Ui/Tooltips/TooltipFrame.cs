namespace Pellorin.Ui;

/// <summary>What all tooltip cards look like: a small sheet of paper around its parts, and an arrow.</summary>
public static class TooltipFrame
{
    /// <param name="card">The component that fills it.</param>
    /// <param name="parts">From top to bottom. The card is as wide as they ask for, up to a limit.</param>
    public static SceneObject Build(BaseTooltip card, params SceneObject[] parts)
    {
        card.arrow = new("Arrow", new Box(40, 40) { Floats = true }) { Kit.Picture("tooltip-arrow") };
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
