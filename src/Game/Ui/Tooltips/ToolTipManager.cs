namespace Pellorin.Ui;

/// <summary>Owns the one card that explains what was touched. A tap beside it closes it.</summary>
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

    /// <summary>The card that is on its way out.</summary>
    Closing? closing;

    /// <summary>Only the latest request opens a card.</summary>
    int requests;

    /// <summary>From the trigger to the finger that asked.</summary>
    Vector3 grip;

    Vector2? pressedBeside;

    /// <summary>A card is on the screen and filled.</summary>
    public event TooltipShowHandler? OnTooltipShow;

    public event TooltipHideHandler? OnTooltipHide;

    public static ToolTipManager? instance => Single<ToolTipManager>.Instance;

    public BaseTooltip? toolTip { get; private set; }

    /// <summary>Who asked for the latest card.</summary>
    public BaseToolTipTrigger? trigger { get; private set; }

    /// <summary>Shows the trigger's card beside the finger, in place of the present one.</summary>
    public void ShowToolTip(BaseToolTipTrigger trigger, object? data) => Show(trigger, data).LogFailure(this);

    /// <param name="quick">Without its animation.</param>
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
        if (toolTip != null && trigger!.place != null && App.Input.Wheel != 0) // the item scrolls away from the mouse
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
                if (Vector2.Distance(place, touch.Position) < PointerEvent.Trembling * DesignSize.ScaleFor(App.Platform.Graphics))
                    HideToolTip(quick: false).LogFailure(this);
            }
        }
    }

    /// <summary>A popup takes the card's place, and a page takes its cards along; also one that is only asked for.</summary>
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
        EndClosing(); // it may be the same card
        var position = trigger.Transform.Position;
        if (!InputManager.disableForNow)
        {
            await Task.Delay(TimeSpan.FromMilliseconds(50), App.Clock);
            if (request != requests || IsDestroyed || !trigger.IsActive)
                return;
            if (trigger.place is { } place)
                position = new(place, 0);
            else if (InputManager.instance?.lastTouch is { } touch)
                position = new(touch.inputPosition, 0);
        }
        if (ResourceManager.InstantiatePrefab(trigger.toolTipItem, ResourceManager.PrefabType.tooltips, poolable: true)?.Get<BaseTooltip>() is not { } card)
            return;
        card.SceneObject.Active = false;
        (toolTip, this.trigger, grip) = (card, trigger, position - trigger.Transform.Position);
        trigger.myTooltip = card;
        trigger.appearance = TooltipAppearance.bounceIn;
        trigger.OnPositionChange += Trigger_PositionChanged;
        if (!card.SetPosition(position, trigger))
            return;
        card.SetData(data!);
        if (toolTip != card) // there was nothing to show
            return;
        card.SetPosition(position, trigger); // its size follows what it shows
        OnTooltipShow.Raise(handler => handler(this, card));
    }

    void Trigger_PositionChanged(DravelObject sender, DravelObject.PositionChangedEventArgs args)
    {
        if (toolTip != null && sender == trigger)
            toolTip.SetPosition(args.position + grip, trigger);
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
            if (hit == toolTip?.SceneObject || hit == trigger!.SceneObject) // another finger may have closed it in this frame
                return false;
        return true;
    }
}
