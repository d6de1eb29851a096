namespace Pellorin.Ui;

/// <summary>
/// The base class of popups. Reads the data with which a popup is opened, and controls the overlay that dims the scene behind it.
/// </summary>
public class BasePopup : DravelObject
{
    /// <summary>The layers for popups that must stay in front of ordinary ones, no matter which was opened last.</summary>
    public enum SortingLayerOrder { none = 0, firstOrder = 1, secondOrder = 2, last = 10 }

    Picture? overlayImage;

    public event PopupEvent.PopupCloseHandler? OnClosed;

    public PopupManager.PopupType type { get; internal set; }
    public SortingLayerOrder sortingLayerOrder { get; init; }

    /// <summary>The button behind the popup's content, as large as the screen. Its image dims the scene.</summary>
    public Button? overlay { get; set; }

    /// <summary>The visible part of the popup, which grows when the popup opens and shrinks when it closes.</summary>
    public SceneObject? content { get; set; }

    /// <summary>Whether a click beside the popup's content closes the popup.</summary>
    public bool overlayEnabled { get; private set; }

    /// <summary>Whether a click beside the content always closes this type of popup, even if the caller does not allow it.</summary>
    protected virtual bool overlayAlwaysEnabled => false;

    /// <summary>The dictionary with which the popup was last opened. Null if it was opened with other data.</summary>
    public Dictionary<string, object>? bundle { get; private set; }

    /// <summary>
    /// The data that the caller attached to the popup, and gets back with the answer. Some popups add the player's choice.
    /// </summary>
    public Dictionary<string, object>? payload { get; protected set; }

    /// <summary>
    /// The number of times that the popup has been opened. If it changes during an operation, the popup has been opened again.
    /// </summary>
    protected int openings { get; private set; }

    internal CanvasGroup touches { get; } = new();

    /// <summary>Whether the popup is playing its closing animation. Touches then reach what lies behind the popup.</summary>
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

    /// <summary>Called when the popup has closed and is no longer among the open popups.</summary>
    public virtual void Closed()
    {
        isClosing = false;
        OnClosed.Raise(handler => handler(this, new(type)));
    }

    public void Close() => _popupManager.RemoveWithAnimation(type);

    /// <summary>
    /// Returns a value from the data with which the popup was opened. Returns the old value if the key is missing, and null if the value
    /// has another type.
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
