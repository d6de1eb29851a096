using Pellorin.Core;

namespace Pellorin.Ui;

/// <summary>What every popup does with the data that it is opened with.</summary>
public class BasePopup : DravelObject
{
    public event PopupEvent.PopupCloseHandler? OnClosed;

    public PopupManager.PopupType type { get; init; }
    public Dictionary<string, object>? bundle { get; private set; }

    /// <summary>What the caller wants back with the answer.</summary>
    public Dictionary<string, object>? payload { get; private set; }

    public virtual void Open(object? data)
    {
        bundle = data as Dictionary<string, object>;
        payload = bundle?.GetValueOrDefault("payload") as Dictionary<string, object>;
    }

    public virtual void Closed() => OnClosed?.Invoke(this, new(type));
}
