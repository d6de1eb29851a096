namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a caravan's wagon whose goods are ready to be collected.</summary>
public sealed class PortOrderItemRendererTrainingListener : TrainingFocusListener
{
    PortOrder? order;

    /// <summary>Sets the caravan's wagon at which the tutorial can point.</summary>
    /// <remarks>The wagon is the one that the list row displays. The row may have displayed another wagon before.</remarks>
    public void SetOrder(PortOrder order)
    {
        if (this.order == order)
            return;
        this.order?.StateChange -= PortOrder_StateChangeHandler;
        this.order = order;
        order.StateChange += PortOrder_StateChangeHandler;
    }

    protected override void OnDeactivated()
    {
        HideArrow();
        key.Clear();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        order?.StateChange -= PortOrder_StateChangeHandler;
    }

    /// <summary>Shows the tutorial's arrow at this wagon, if the given step is about it.</summary>
    /// <remarks>Unlike the base class, does not hide the arrow when another step starts.</remarks>
    protected override void OnFocusEventHandler(TrainingStep step)
    {
        if (key.Contains(step.key))
            base.OnFocusEventHandler(step);
    }

    protected override void ShowArrow()
    {
        base.ShowArrow();
        buttons.DisableAllButtons();
        if (order is not { state: PortOrder.State.hasReward })
            OnStepFinished();
    }

    void PortOrder_StateChangeHandler(PortOrder sender, PortOrder.PortOrderStateChangeArgs args)
    {
        if (args is { oldState: PortOrder.State.hasReward, newState: PortOrder.State.loading })
            OnStepFinished();
    }
}
