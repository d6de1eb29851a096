namespace Pellorin.Ui;

/// <summary>Opens and closes tooltips, of which only one is open at a time.</summary>
/// <remarks>A click beside the open tooltip closes it.</remarks>
public sealed class ToolTipManager : DravelObject, IFrameHook
{
    public enum TooltipAppearance { noAnimation, fadeIn, bounceIn }

    public delegate void TooltipShowHandler(ToolTipManager sender, BaseTooltip tooltip);

    public delegate void TooltipHideHandler(ToolTipManager sender, BaseTooltip tooltip);

    sealed class Closing(BaseTooltip card, BaseToolTipTrigger trigger)
    {
        public BaseTooltip Card => card;
        public BaseToolTipTrigger Trigger => trigger;
    }

    /// <summary>The tooltip that is playing its closing animation. Null if there is none.</summary>
    Closing? closing;

    /// <summary>The number of tooltips that have been requested so far.</summary>
    /// <remarks>A request opens its tooltip only if no newer request has followed.</remarks>
    int requests;

    /// <summary>
    /// The distance in pixels from the object that opened the tooltip to the position where the player touched the object.
    /// </summary>
    Vector3 pointerOffset;

    Vector2? pressedBeside;

    /// <summary>Raised when a tooltip has been opened and displays its data.</summary>
    public event TooltipShowHandler? OnTooltipShow;

    public event TooltipHideHandler? OnTooltipHide;

    public static ToolTipManager? instance => Single<ToolTipManager>.Instance;

    public BaseTooltip? toolTip { get; private set; }

    /// <summary>The component that requested the latest tooltip.</summary>
    public BaseToolTipTrigger? trigger { get; private set; }

    /// <summary>Opens the tooltip that the given trigger component requests, and closes the previous tooltip.</summary>
    /// <remarks>The tooltip appears beside the pointer.</remarks>
    public void ShowToolTip(BaseToolTipTrigger trigger, object? data) => Show(trigger, data).LogFailure(this);

    /// <summary>Closes the open tooltip, if any.</summary>
    /// <param name="quick">Whether to skip the closing animation.</param>
    public async Task HideToolTip(bool quick)
    {
        if (toolTip is not { } card)
            return;
        toolTip = null;
        var mine = closing = new(card, trigger!);
        card.PrepareToClose();
        if (!quick)
            await card.RunHideAnimation();
        if (closing == mine)
            EndClosing();
    }

    public void OnFrame()
    {
        // The mouse wheel may scroll the explained item away, so it closes the tooltip.
        if (toolTip != null && App.Input.Wheel != 0)
            HideToolTip(quick: false).LogFailure(this);
        if (toolTip == null)
        {
            pressedBeside = null;
            return;
        }
        foreach (var touch in App.Input.Touches)
        {
            if (touch.Phase == TouchPhase.Began)
                pressedBeside = IsBeside(touch.Position) ? touch.Position : null;
            else if (touch.Phase == TouchPhase.Ended && pressedBeside is { } place)
            {
                pressedBeside = null;
                if (Vector2.Distance(place, touch.Position) < PointerEvent.DragThreshold * DesignSize.ScaleFor(App.Platform.Graphics))
                    HideToolTip(quick: false).LogFailure(this);
            }
        }
    }

    /// <summary>Makes tooltips close when a popup opens or a screen closes.</summary>
    /// <remarks>This also cancels a tooltip that has been requested but is not open yet.</remarks>
    protected override void OnStarted()
    {
        PopupManager.instance?.Added += (_, _) => Forget();
        Navigator.instance?.OnPop += (_, _) => Forget();

        void Forget()
        {
            requests++;
            HideToolTip(quick: true).LogFailure(this);
        }
    }

    async Task Show(BaseToolTipTrigger trigger, object? data)
    {
        var request = ++requests;
        await HideToolTip(quick: true);
        // Each type of tooltip has a single object, which may still be playing its closing animation.
        EndClosing();
        var position = trigger.Transform.Position;
        if (!InputManager.disableForNow)
        {
            await Task.Delay(TimeSpan.FromMilliseconds(50), App.Clock);
            // An item in a tooltip, such as an ingredient in a recipe, was hidden together with that tooltip.
            if (request != requests || IsDestroyed || !trigger.IsActive && trigger.SceneObject.GetInParents<BaseTooltip>() == null)
                return;
            if (trigger.place is { } place)
                position = new(place, 0);
            else if (InputManager.instance?.lastTouch is { } touch)
                position = new(touch.inputPosition, 0);
        }
        if (ResourceManager.InstantiatePrefab(trigger.toolTipItem, ResourceManager.PrefabType.tooltips,
            poolable: true)?.Get<BaseTooltip>() is not { } card)
            return;
        card.SceneObject.Active = false;
        (toolTip, this.trigger, pointerOffset) = (card, trigger, position - trigger.Transform.Position);
        trigger.myTooltip = card;
        trigger.appearance = TooltipAppearance.bounceIn;
        trigger.OnPositionChange += Trigger_PositionChanged;
        if (!card.SetPosition(position, trigger))
            return;
        card.SetData(data!);
        // The tooltip has closed itself, because it had nothing to show.
        if (toolTip != card)
            return;
        // The size of the tooltip depends on its data, so the position has to be calculated again.
        card.SetPosition(position, trigger);
        OnTooltipShow.Raise(handler => handler(this, card));
    }

    void Trigger_PositionChanged(DravelObject sender, DravelObject.PositionChangedEventArgs args)
    {
        if (toolTip != null && sender == trigger)
            toolTip.SetPosition(args.position + pointerOffset, trigger);
    }

    void EndClosing()
    {
        if (closing is not { Card: var card, Trigger: var trigger })
            return;
        closing = null;
        OnTooltipHide.Raise(handler => handler(this, card));
        trigger.myTooltip = null;
        trigger.OnPositionChange -= Trigger_PositionChanged;
        App.Tweens.Stop(card.SceneObject);
        card.SceneObject.Active = false;
    }

    bool IsBeside(Vector2 point)
    {
        for (var hit = App.Ui.ObjectAt(point); hit != null; hit = hit.Parent)
            // The tooltip is null if another touch has closed it in this frame.
            if (hit == toolTip?.SceneObject || hit == trigger!.SceneObject)
                return false;
        return true;
    }
}
