using static Pellorin.Ui.ToolTipManager;

namespace Pellorin.Ui;

/// <summary>The base class of tooltips, which are small cards that explain the object that the player has touched.</summary>
/// <remarks>
/// A tooltip appears above the pointer and points to the touched object. Each type has a single object, so <see cref="SetData"/> must set
/// everything that is visible.
/// </remarks>
public abstract class BaseTooltip : DravelObject
{
    protected const float BounceSeconds = 0.3f;

    /// <summary>The size of the round corners of a tooltip, in design units.</summary>
    /// <remarks>The arrow of the tooltip cannot be placed there.</remarks>
    protected const float Corner = 40;

    /// <summary>Ten times the distance below its final position at which a tooltip starts to slide in, in design units.</summary>
    /// <remarks>Used only while gestures are locked. Otherwise, the tooltip comes from the direction of the player's last touch.</remarks>
    const float Rise = 150;

    float _alpha = 1;

    protected TooltipAppearance appearanceAnimation { get; private set; }
    protected TooltipAppearance disappearanceAnimation { get; private set; }

    /// <summary>The final position of the tooltip's center, in pixels.</summary>
    protected Vector3 tooltipDesiredPosition { get; private set; }

    public float scale { get; init; } = 1;

    public float alpha
    {
        get => _alpha;
        set
        {
            if (_alpha == value)
                return;
            _alpha = value;
            Get<CanvasGroup>()!.Alpha = Math.Clamp(value, 0, 1);
        }
    }

    /// <summary>The distance between the pointer and the tooltip above it, in design units.</summary>
    protected virtual int extraVerticalOffset => 28;

    protected virtual int extraHorizontalOffset => 18;
    protected virtual float tooltipAnimationDelaySeconds => 0;

    /// <summary>The arrow that points from the tooltip to the touched object.</summary>
    internal SceneObject? arrow { get; set; }

    /// <summary>The number of pixels in a design unit.</summary>
    protected static float PixelsPerUnit => GUIUtils.canvas!.ScaleFactor;

    /// <summary>Displays the given data, which comes from the component that opened the tooltip.</summary>
    public abstract void SetData(object data);

    /// <summary>Places the tooltip beside the given screen position in pixels, and returns whether the tooltip is open.</summary>
    /// <remarks>Opens the tooltip if it is closed. An override can close the tooltip instead and return false.</remarks>
    public virtual bool SetPosition(Vector3 position, BaseToolTipTrigger trigger)
    {
        var screen = Join(GUIUtils.canvas!);
        var size = Box.ActualSize * PixelsPerUnit * scale;
        var target = CalculateTooltipExactPosition(position, size.X, size.Y, screen);
        PointAt(position, target);
        RunShowAnimation(target, trigger.appearance);
        return true;
    }

    /// <summary>
    /// Returns the position of the tooltip's center for a tooltip that points to the given screen position, all in pixels.
    /// </summary>
    /// <remarks>The tooltip is placed above the pointer, or beside the pointer near the upper edge of the screen.</remarks>
    protected virtual Vector3 CalculateTooltipExactPosition(Vector3 position, float width, float height, Vector2 canvasSize)
    {
        var (x, y) = (position.X, position.Y + height / 2 + extraVerticalOffset * PixelsPerUnit);
        if (y + height / 2 > canvasSize.Y)
        {
            y = canvasSize.Y - height / 2;
            var aside = width / 2 + extraHorizontalOffset * PixelsPerUnit;
            if (position.X > canvasSize.X / 2)
                x -= position.X - aside - width / 2 < 0 ? -aside : aside;
            else
                x += position.X + aside + width / 2 > canvasSize.X ? -aside : aside;
        }
        // Dividing by slightly less than 2 leaves a gap between the tooltip and the edge of the window.
        if (x + width / 2 > canvasSize.X)
            x = canvasSize.X - width / 1.9f;
        if (x - width / 2 < 0)
            x = width / 1.9f;
        return new(x, y, position.Z);
    }

    /// <summary>Opens the tooltip at a screen position in pixels, or moves it there without an animation if it is already open.</summary>
    protected void RunShowAnimation(Vector3 position, TooltipAppearance appearance)
    {
        tooltipDesiredPosition = position;
        if (SceneObject.Active)
        {
            Transform.Position = position;
            return;
        }
        appearanceAnimation = disappearanceAnimation = appearance;
        CancelDelay(Appear);
        Delay(Appear, tooltipAnimationDelaySeconds);
    }

    public virtual Task RunHideAnimation()
    {
        var seconds = 0f;
        if (disappearanceAnimation != TooltipAppearance.noAnimation)
            App.Tweens.Value(SceneObject, alpha, 0, UpdateAlpha, seconds = 0.1f);
        if (disappearanceAnimation == TooltipAppearance.bounceIn)
            App.Tweens.Scale(SceneObject, new(1.25f * scale, 1.25f * scale, 1), seconds = 0.2f, Ease.OutCubic);
        return Task.Delay(TimeSpan.FromSeconds(seconds), App.Clock);
    }

    /// <summary>Cancels the opening of a tooltip that has not appeared yet.</summary>
    public void PrepareToClose() => CancelDelay(Appear);

    public void RemoveMe() => _tooltipManager.HideToolTip(quick: false).LogFailure(this);

    public void UpdateAlpha(float newValue) => alpha = newValue;

    /// <summary>Moves the tooltip to the front of a canvas. Returns the size of the canvas in pixels.</summary>
    protected Vector2 Join(Canvas canvas)
    {
        SceneObject.SetParent(canvas.SceneObject);
        SceneObject.SiblingIndex = int.MaxValue;
        if (!SceneObject.Active)
            Transform.LocalScale = new(scale, scale, 1);
        return canvas.Box.ActualSize * PixelsPerUnit;
    }

    /// <summary>
    /// Places the arrow at the edge of the tooltip, whose center is at <paramref name="card"/>, so that the arrow points to the screen
    /// position <paramref name="place"/>. Both positions are in pixels.
    /// </summary>
    protected void PointAt(Vector3 place, Vector3 card)
    {
        if (arrow == null)
            return;
        var half = Box.ActualSize / 2;
        var way = (place - card) / PixelsPerUnit / scale;
        var isBeside = MathF.Abs(way.Y) < half.Y + 1;
        var reach = Vector2.Max(half - new Vector2(Corner), Vector2.Zero);
        var (x, y) = (Math.Clamp(way.X, -reach.X, reach.X), Math.Clamp(way.Y, -reach.Y, reach.Y));
        arrow.Transform.LocalRotation = isBeside ? way.X < 0 ? -90 : 90 : way.Y < 0 ? 0 : 180;
        arrow.Transform.LocalPosition = isBeside ? new(half.X * MathF.Sign(way.X), y, 0) : new(x, half.Y * MathF.Sign(way.Y), 0);
    }

    Box Box => SceneObject.Box;

    void Appear()
    {
        SceneObject.Active = true;
        Transform.Position = tooltipDesiredPosition;
        Transform.LocalScale = new(scale, scale, 1);
        alpha = appearanceAnimation == TooltipAppearance.noAnimation ? 1 : 0;
        if (appearanceAnimation == TooltipAppearance.fadeIn)
            App.Tweens.Value(SceneObject, 0, 1, UpdateAlpha, 0.3f);
        if (appearanceAnimation == TooltipAppearance.bounceIn)
            Bounce();
    }

    /// <summary>Makes the tooltip grow, and slide in from the direction of the player's last touch.</summary>
    void Bounce()
    {
        var source = InputManager.instance is { lastTouch: { } touch } && !InputManager.disableForNow
            ? new Vector3(touch.inputPosition, 0)
            : tooltipDesiredPosition - new Vector3(0, Rise * PixelsPerUnit, 0);
        Transform.Position = (tooltipDesiredPosition * 0.9f + source * 0.1f) with { Z = 0 };
        Transform.LocalScale = new(0.7f * scale, 0.7f * scale, 1);
        App.Tweens.Value(SceneObject, 0, 1, UpdateAlpha, 0.1f);
        App.Tweens.Scale(SceneObject, new(scale, scale, 1), BounceSeconds, Ease.OutBack);
        App.Tweens.MoveInWorld(SceneObject, tooltipDesiredPosition, BounceSeconds, Ease.OutBack);
    }
}
