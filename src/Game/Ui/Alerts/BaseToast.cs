namespace Pellorin.Ui;

/// <summary>
/// The base class of toasts, short messages at the lower edge of the window. Each type has a single object. A value that a request does not
/// set keeps its previous value.
/// </summary>
public abstract class BaseToast : DravelObject
{
    /// <summary>The position of the fully visible toast. Null until the toast is first shown.</summary>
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
