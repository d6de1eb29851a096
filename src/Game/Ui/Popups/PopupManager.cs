namespace Pellorin.Ui;

/// <summary>Opens and closes popups, of which several can be open at once.</summary>
/// <remarks>
/// The newest popup covers the others. Each type has a single object, which is created on first use. Texts that are not set when it opens
/// again keep their old value.
/// </remarks>
public sealed partial class PopupManager : DravelObject
{
    /// <summary>The alpha value that the overlay behind an open popup reaches.</summary>
    /// <remarks>At this value, <see cref="PopupBlure"/> has its full effect, which darkens the scene by half.</remarks>
    internal const float overlayAlpha = 0.8f;

    // The durations of the opening and closing animations, in seconds.
    const float appearTime = 0.2f;
    const float overlayFadeInTime = 0.4f;
    const float disappearTime = 0.2f;

    readonly Dictionary<PopupType, BasePopup> popupsPool = [];

    public static PopupManager? instance => Single<PopupManager>.Instance;

    public event PopupEvent.PopupEventHandler? Added;
    public event PopupEvent.PopupEventHandler? Removed;

    /// <summary>The open popups, from the oldest to the newest.</summary>
    /// <remarks>A popup that is closing stays in the list until its animation has finished.</remarks>
    public List<BasePopup> openPopups { get; } = [];

    /// <summary>
    /// Opens the popup of the given type. Subscribe to <c>OnAccept</c> and <c>OnCancel</c> only after this call, because opening removes
    /// their handlers.
    /// </summary>
    /// <remarks><c>OnClosed</c> keeps its handlers.</remarks>
    /// <param name="data">The data of the popup, usually a dictionary with its arguments.</param>
    public BasePopup Add(PopupType type, object? data = null) => Add(GetPopup(type), data)!;

    /// <summary>Opens a popup with a title, a message and a single button, all given as text keys.</summary>
    /// <remarks>An empty title hides the ribbon.</remarks>
    public BaseConfirmPopup AddNotice(string title, string message, string answer, params object[] messageArgs) =>
        (BaseConfirmPopup)Add(PopupType.confirmList, new Dictionary<string, object>
        {
            ["title"] = title, ["message"] = message, ["messageArgs"] = messageArgs, ["buttons"] = new List<string> { answer },
        });

    public BasePopup? Add(BasePopup? popup, object? data = null)
    {
        if (popup == null)
            return null;
        AnalyticController.Instance.LogUXAction("PopupOpen", popup.type.ToString());
        // A popup that is opened again moves to the end of the list, because it is now the newest.
        openPopups.Remove(popup);
        openPopups.Add(popup);
        popup.SceneObject.Active = true;
        try
        {
            popup.Open(data);
        }
        catch
        {
            // Remove a popup that has failed to open. Otherwise it would cover the game permanently.
            openPopups.Remove(popup);
            popup.SceneObject.Active = false;
            throw;
        }
        Added.Raise(handler => handler(this, new(popup.type, popup)));
        // Skip the opening animation if the popup has already closed itself, because it had nothing to show.
        if (!popup.isClosing)
            ShowOpening(popup);
        return popup;
    }

    /// <summary>Returns the popup of the given type, and creates it on first use.</summary>
    /// <remarks>Moves the popup in front of the others.</remarks>
    public BasePopup GetPopup(PopupType type)
    {
        if (!popupsPool.TryGetValue(type, out var popup))
            popupsPool[type] = popup = Create(type);
        MoveToTop(popup);
        return popup;
    }

    public void RemoveWithAnimation(PopupType type)
    {
        if (!openPopups.Exists(open => open.type == type))
            // The popup is not open. Without this check, GetPopup would create a popup that was never opened.
            return;
        var popup = GetPopup(type);
        if (!RemoveAfterAnimationCompleted(popup))
            Remove(popup);
    }

    /// <summary>
    /// Closes a popup with an animation and then removes it. Returns false if the popup has no content to animate, so that the caller must
    /// remove the popup.
    /// </summary>
    public bool RemoveAfterAnimationCompleted(BasePopup popup)
    {
        if (popup.isClosing)
            return true;
        FadeOverlay(popup, overlayAlpha, 0, disappearTime);
        if (popup.content is not { } content)
            return false;
        popup.isClosing = true;
        // The pointer is now over what lies behind the popup, which must not receive a press that was meant for the popup.
        App.Ui.IgnoreLatePresses();
        PlaySound(popup, "ScreenClosing");
        content.Transform.LocalScale = Vector3.One;
        App.Tweens.Scale(content, new(1, 0, 1), disappearTime, Ease.InSine, onEnd: () => Remove(popup));
        return true;
    }

    /// <summary>Closes a popup at once, without an animation.</summary>
    public void Remove(BasePopup popup)
    {
        if (!popup.isClosing)
            App.Ui.IgnoreLatePresses();
        openPopups.Remove(popup);
        Removed.Raise(handler => handler(this, new(popup.type, popup)));
        try
        {
            popup.Closed();
        }
        finally
        {
            // A handler of the closing event may have opened the popup again, so that it must stay visible.
            popup.SceneObject.Active = openPopups.Contains(popup);
        }
    }

    public void RemoveAll()
    {
        while (openPopups.Count > 0)
        {
            try
            {
                Remove(openPopups[^1]);
            }
            catch (Exception error)
            {
                Qeltlogger.LogWarning($"Can't remove open popups {error}");
            }
        }
    }

    /// <summary>Closes the newest popup, if any popup is open.</summary>
    public void RemoveLast()
    {
        if (openPopups.FindLast(popup => !popup.isClosing) is { } last)
            RemoveWithAnimation(last.type);
    }

    protected override Task OnCreated()
    {
        SceneObject.Box.RightToLeft = Localization.instance?.isRTL;
        return base.OnCreated();
    }

    BasePopup Create(PopupType type)
    {
        var name = type + "_Popup";
        var view = ResourceManager.InstantiatePrefab(name, ResourceManager.PrefabType.popups)
            ?? new(name, Box.Fill()) { new MissingPopup() };
        var popup = view.Get<BasePopup>() ?? throw new InvalidOperationException($"The template \"{name}\" has no popup.");
        popup.type = type;
        view.Add(popup.touches);
        view.Active = false;
        SceneObject.Add(view);
        return popup;
    }

    void MoveToTop(BasePopup popup)
    {
        popup.SceneObject.SiblingIndex = int.MaxValue;
        foreach (var raised in popupsPool.Values.Where(other => other.sortingLayerOrder > 0).OrderBy(other => other.sortingLayerOrder))
            raised.SceneObject.SiblingIndex = int.MaxValue;
    }

    void ShowOpening(BasePopup popup)
    {
        // Ignore presses for a moment. Otherwise a press that was meant for something else could answer a question that the player has not
        // read, or close the popup.
        App.Ui.IgnoreLatePresses(appearTime);
        FadeOverlay(popup, 0, overlayAlpha, overlayFadeInTime);
        if (popup.content is not { } content)
            return;
        PlaySound(popup, "screen");
        content.Transform.LocalScale = new(1, 0, 1);
        App.Tweens.Scale(content, Vector3.One, appearTime, Ease.OutSine, onEnd: popup.OnAddTransitionCompleted);
    }

    static void FadeOverlay(BasePopup popup, float from, float to, float seconds)
    {
        if (popup.overlay is not { } overlay)
            return;
        App.Tweens.Stop(overlay.SceneObject);
        popup.Popup_OverlayAlpha(from);
        App.Tweens.Value(overlay.SceneObject, from, to, popup.Popup_OverlayAlpha, seconds);
    }

    static void PlaySound(BasePopup popup, string name)
    {
        if (!popup.type.ToString().Contains("Training"))
            SoundManager.instance?.Play(name, ResourceManager.AudioType.others, 0.8f, stopOtherSounds: false, normalize: true);
    }
}
