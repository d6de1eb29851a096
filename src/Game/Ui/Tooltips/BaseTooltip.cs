using static Pellorin.Ui.ToolTipManager;

namespace Pellorin.Ui;

/// <summary>
/// A small card that stands above the finger and points at what was touched. There is one object for each kind of card, so
/// <see cref="SetData"/> sets all that shows.
/// </summary>
public abstract class BaseTooltip : DravelObject
{
    protected const float BounceSeconds = 0.3f;

    /// <summary>In a corner the frame is round: there the arrow has no hold. In design units.</summary>
    protected const float Corner = 40;

    /// <summary>How far below its place a card begins when no finger tells it.</summary>
    const float Rise = 150;

    float _alpha = 1;

    protected TooltipAppearance appearanceAnimation { get; private set; }
    protected TooltipAppearance disappearanceAnimation { get; private set; }

    /// <summary>Where the middle of the card comes to rest, in pixels.</summary>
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

    /// <summary>From the finger to the card, in design units.</summary>
    protected virtual int extraVerticalOffset => 28;

    protected virtual int extraHorizontalOffset => 18;
    protected virtual float tooltipAnimationDelaySeconds => 0;

    /// <summary>Where its upper edge comes to rest, in pixels.</summary>
    internal float top => tooltipDesiredPosition.Y + Box.ActualSize.Y * PixelsPerUnit * scale / 2;

    /// <summary>Points at what was touched.</summary>
    internal SceneObject? arrow { get; set; }

    /// <summary>The pixels of a design unit.</summary>
    protected static float PixelsPerUnit => GUIUtils.canvas!.ScaleFactor;

    /// <summary>Shows what the trigger handed over.</summary>
    public abstract void SetData(object data);

    /// <summary>Puts the card beside a place on the screen, and opens it if it is not open yet.</summary>
    /// <returns>False when there is no place for it: it has closed itself.</returns>
    public virtual bool SetPosition(Vector3 position, BaseToolTipTrigger trigger)
    {
        var screen = Join(GUIUtils.canvas!);
        var size = Box.ActualSize * PixelsPerUnit * scale;
        var target = CalculateTooltipExactPosition(position, size.X, size.Y, screen);
        PointAt(position, target);
        RunShowAnimation(target, trigger.appearance);
        return true;
    }

    /// <summary>Above the finger; at the upper edge beside it. All in pixels.</summary>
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
        // a little more than half, so that a gap stays
        if (x + width / 2 > canvasSize.X)
            x = canvasSize.X - width / 1.9f;
        if (x - width / 2 < 0)
            x = width / 1.9f;
        return new(x, y, position.Z);
    }

    /// <summary>Brings the card to its place in pixels. One that is open already moves there at once.</summary>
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

    /// <summary>A card that has not come yet does not come any more.</summary>
    public void PrepareToClose() => CancelDelay(Appear);

    public void RemoveMe() => _tooltipManager.HideToolTip(quick: false).LogFailure(this);

    public void UpdateAlpha(float newValue) => alpha = newValue;

    /// <summary>Moves onto the canvas.</summary>
    /// <returns>The canvas's size in pixels.</returns>
    protected Vector2 Join(Canvas canvas)
    {
        SceneObject.SetParent(canvas.SceneObject);
        SceneObject.SiblingIndex = int.MaxValue;
        if (!SceneObject.Active)
            Transform.LocalScale = new(scale, scale, 1);
        return canvas.Box.ActualSize * PixelsPerUnit;
    }

    /// <summary>Puts the arrow on the edge that looks at a place on the screen.</summary>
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

    /// <summary>Grows out of the touched place.</summary>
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
