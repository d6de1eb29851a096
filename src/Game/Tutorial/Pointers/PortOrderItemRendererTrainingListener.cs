namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a wagon whose goods wait to be taken.</summary>
public sealed class PortOrderItemRendererTrainingListener : TrainingFocusListener
{
    PortOrder? order;

    /// <summary>The row shows a wagon. It may have been another one's before.</summary>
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

    /// <summary>It never hides its arrow for another step.</summary>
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
