namespace Pellorin.Ui;

/// <summary>A menu of buttons that opens beside a list row when the player clicks the row.</summary>
public sealed class ButtonListTooltip : BaseTooltip
{
    const float Width = 360;

    /// <summary>The distance by which the menu is moved towards the pointer, in design units.</summary>
    /// <remarks>Without it, the middle of the menu would be two thirds of the menu's width away from the pointer.</remarks>
    const float arrowPositionOffset = 34;

    public ListUI buttonList { get; } = new(ListButtonRenderer.Build);

    public static SceneObject Build()
    {
        var menu = new ButtonListTooltip();
        return TooltipFrame.Build(menu,
            new SceneObject("Buttons", Box.Top()) { new Grid(Width - 56, 72) { Columns = 1, Spacing = new(6) }, menu.buttonList });
    }

    /// <summary>Displays the given buttons in the menu.</summary>
    /// <remarks>A menu without buttons closes itself.</remarks>
    /// <param name="data">A list of <see cref="Social.ListButtonData"/>.</param>
    public override void SetData(object data)
    {
        List<object> buttons = [.. (IEnumerable<ListButtonData>)data];
        buttonList.data = buttons;
        if (buttons.Count == 0)
            RemoveMe();
    }

    /// <summary>Places the menu beside the clicked list row, or closes the menu and returns false if the row is out of view.</summary>
    /// <remarks>
    /// The menu opens towards the middle of the screen: to the left of a pointer in the right half, and to the right of other pointers. It
    /// extends downwards from a row in the upper half of the screen, and upwards from other rows. It always stays within the screen.
    /// </remarks>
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
        if (place.X > screen.X / 2)
            aside = -aside;
        // The menu is moved by less than half of its height, so that the arrow at the row's middle stays clear of the round corner.
        var down = size.Y / 2 - Corner * PixelsPerUnit;
        var target = place + new Vector3(aside, place.Y > screen.Y / 2 ? -down : down, 0);
        target.Y = Math.Max(size.Y / 2, Math.Min(target.Y, screen.Y - size.Y / 2));
        PointAt(place, target);
        RunShowAnimation(target, trigger.appearance);
        return true;
    }

    public override Task RunHideAnimation() => Task.CompletedTask;
}
