namespace Pellorin.Ui;

/// <summary>The base class of toasts, which are short messages at the lower edge of the window.</summary>
/// <remarks>
/// Each type of toast has a single object, which is reused. A value that a request does not set keeps its previous value.
/// </remarks>
public abstract class BaseToast : DravelObject
{
    /// <summary>The position of the toast after it has slid in, or null if the toast has not been displayed yet.</summary>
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
