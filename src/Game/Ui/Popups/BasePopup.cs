namespace Pellorin.Ui;

/// <summary>What all popups do with their data and with the overlay that dims the scene behind them.</summary>
public class BasePopup : DravelObject
{
    /// <summary>Popups above the ordinary ones, whenever they were opened.</summary>
    public enum SortingLayerOrder { none = 0, firstOrder = 1, secondOrder = 2, last = 10 }

    Picture? overlayImage;

    public event PopupEvent.PopupCloseHandler? OnClosed;

    public PopupManager.PopupType type { get; internal set; }
    public SortingLayerOrder sortingLayerOrder { get; init; }

    /// <summary>A button with a picture, as large as the screen.</summary>
    public Button? overlay { get; set; }

    /// <summary>What grows and shrinks when the popup opens and closes.</summary>
    public SceneObject? content { get; set; }

    /// <summary>Whether a tap beside the content closes the popup.</summary>
    public bool overlayEnabled { get; private set; }

    /// <summary>The same, whoever opens it.</summary>
    protected virtual bool overlayAlwaysEnabled => false;

    /// <summary>What the popup was last opened with, if that was a dictionary.</summary>
    public Dictionary<string, object>? bundle { get; private set; }

    /// <summary>The caller's own data, which comes back with the answer. Popups add what was chosen.</summary>
    public Dictionary<string, object>? payload { get; protected set; }

    /// <summary>Counts up, so that a popup can tell whether it was opened anew meanwhile.</summary>
    protected int openings { get; private set; }

    internal CanvasGroup touches { get; } = new();

    /// <summary>On its way out. Touches go through it by then, to what is behind.</summary>
    internal bool isClosing
    {
        get;
        set
        {
            field = value;
            touches.CatchesTouches = !value;
        }
    }

    public virtual void Open(object? data)
    {
        openings++;
        isClosing = false;
        bundle = data as Dictionary<string, object>;
        if (bundle?.TryGetValue("payload", out var context) == true)
            payload = context as Dictionary<string, object>;
        if (overlay == null)
            return;
        overlayEnabled = overlayAlwaysEnabled || bundle?.TryGetValue("overlayEnabled", out var enabled) == true && (bool)enabled;
        overlay.Interactable = overlayEnabled;
        overlay.ClearListeners();
        if (overlayEnabled)
            overlay.Clicked += OverlayClicked;
    }

    /// <summary>Called when the popup is gone from the open ones.</summary>
    public virtual void Closed()
    {
        isClosing = false;
        OnClosed.Raise(handler => handler(this, new(type)));
    }

    public void Close() => _popupManager.RemoveWithAnimation(type);

    /// <summary>
    /// What the bundle holds under a key. Without the key the old value stays, with something of another type it is null.
    /// </summary>
    protected T? Read<T>(string key, T? old) where T : class => bundle?.TryGetValue(key, out var value) == true ? value as T : old;

    protected virtual void OverlayClicked() => Close();

    protected internal virtual void Popup_OverlayAlpha(float value)
    {
        overlayImage ??= overlay!.Get<Picture>()!;
        overlayImage.Alpha = value;
    }

    /// <summary>Called when the popup has grown to its full size.</summary>
    protected internal virtual void OnAddTransitionCompleted()
    {
    }
}
