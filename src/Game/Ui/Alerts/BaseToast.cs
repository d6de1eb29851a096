namespace Pellorin.Ui;

/// <summary>What all toasts share. There is one object for each kind, so what a request leaves out stays as it was.</summary>
public abstract class BaseToast : DravelObject
{
    /// <summary>Where it rests; null until it shows for the first time.</summary>
    internal Vector2? reservedPosition { get; set; }

    public ToastQueueData? toastQueueData { get; private set; }

    public virtual void SetData(ToastQueueData request) => toastQueueData = request;

    public virtual void OnShowTransitionCompleted()
    {
    }

    public virtual void OnHideTransitionStarted()
    {
    }

    public virtual void OnOnHideTransitionCompleted()
    {
    }
}
