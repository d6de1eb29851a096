namespace Pellorin.Ui;

/// <summary>The base class of popups, which are panels that open in front of the game.</summary>
/// <remarks>The class reads the data with which a popup is opened, and controls the overlay that dims the scene behind the popup.</remarks>
public class BasePopup : DravelObject
{
    /// <summary>The layers for popups that stay in front of ordinary popups, no matter which popup was opened last.</summary>
    public enum SortingLayerOrder { none = 0, firstOrder = 1, secondOrder = 2, last = 10 }

    Picture? overlayImage;

    public event PopupEvent.PopupCloseHandler? OnClosed;

    public PopupManager.PopupType type { get; internal set; }
    public SortingLayerOrder sortingLayerOrder { get; init; }

    /// <summary>The button behind the popup's content, which covers the whole screen and dims the scene.</summary>
    public Button? overlay { get; set; }

    /// <summary>The visible part of the popup, which grows when the popup opens and shrinks when it closes.</summary>
    public SceneObject? content { get; set; }

    /// <summary>Whether a click beside the popup's content closes the popup.</summary>
    public bool overlayEnabled { get; private set; }

    /// <summary>
    /// Whether this type of popup always closes when the player clicks beside its content, even if the caller does not allow it.
    /// </summary>
    protected virtual bool overlayAlwaysEnabled => false;

    /// <summary>The arguments by name with which the popup was last opened, or null if it was opened with other data.</summary>
    public Dictionary<string, object>? bundle { get; private set; }

    /// <summary>The caller's own data, which the popup returns together with the player's answer.</summary>
    /// <remarks>Some popups add the player's choice. If a caller provides no data, the data of the previous caller stays.</remarks>
    public Dictionary<string, object>? payload { get; protected set; }

    /// <summary>The number of times that the popup has been opened.</summary>
    /// <remarks>If the number changes during an operation, the popup has been opened again.</remarks>
    protected int openings { get; private set; }

    internal CanvasGroup touches { get; } = new();

    /// <summary>Whether the popup is playing its closing animation.</summary>
    /// <remarks>Touches then reach what lies behind the popup.</remarks>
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

    /// <summary>Called when the popup has closed and has been removed from the list of open popups.</summary>
    public virtual void Closed()
    {
        isClosing = false;
        OnClosed.Raise(handler => handler(this, new(type)));
    }

    public void Close() => _popupManager.RemoveWithAnimation(type);

    /// <summary>
    /// Returns the value with the given key from the data with which the popup was opened, or the old value if the key is missing.
    /// </summary>
    /// <remarks>Returns null if the value has another type.</remarks>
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
