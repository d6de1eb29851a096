namespace Pellorin.Ui;

/// <summary>A menu of buttons beside the row that was touched.</summary>
public sealed class ButtonListTooltip : BaseTooltip
{
    const float Width = 360;

    /// <summary>From the menu's side to the tip of its arrow.</summary>
    const float arrowPositionOffset = 34;

    public ListUI buttonList { get; } = new(ListButtonRenderer.Build);

    public static SceneObject Build()
    {
        var menu = new ButtonListTooltip();
        return TooltipFrame.Build(menu,
            new SceneObject("Buttons", Box.Top()) { new Grid(Width - 56, 72) { Columns = 1, Spacing = new(6) }, menu.buttonList });
    }

    /// <param name="data">A list of <see cref="Social.ListButtonData"/>. A menu without buttons hides.</param>
    public override void SetData(object data)
    {
        List<object> buttons = [.. (IEnumerable<ListButtonData>)data];
        buttonList.data = buttons;
        if (buttons.Count == 0)
            RemoveMe();
    }

    /// <summary>
    /// At the height of the row and, if there is room, on the side of the finger where lines end, so that the row's name can still
    /// be read; it hangs down from the upper half. Always whole.
    /// </summary>
    public override bool SetPosition(Vector3 position, BaseToolTipTrigger trigger)
    {
        var screen = Join(GUIUtils.canvas!);
        var row = trigger.SceneObject.Box.WorldRectangle;
        var place = position with { Y = (row.Bottom + row.Top) / 2 };
        if (place.X <= 0 || place.X >= screen.X || place.Y <= 0 || place.Y >= screen.Y)
        {
            RemoveMe();
            return false;
        }
        var size = SceneObject.Box.ActualSize * PixelsPerUnit;
        var aside = size.X / 1.5f - arrowPositionOffset * PixelsPerUnit;
        if (GUIUtils.canvas!.Box.IsRightToLeft)
            aside = -aside;
        if (MathF.Abs(place.X + aside + MathF.CopySign(size.X / 2, aside) - screen.X / 2) > screen.X / 2)
            aside = -aside;
        var down = size.Y / 2 - Corner * PixelsPerUnit; // the arrow stands at the middle of the row
        var target = place + new Vector3(aside, place.Y > screen.Y / 2 ? -down : down, 0);
        target.Y = Math.Max(size.Y / 2, Math.Min(target.Y, screen.Y - size.Y / 2));
        PointAt(place, target);
        RunShowAnimation(target, trigger.appearance);
        return true;
    }

    public override Task RunHideAnimation() => Task.CompletedTask;
}
