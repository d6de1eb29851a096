namespace Pellorin.Ui;

/// <summary>
/// Owns all popups. Each kind has one object, made when it is first asked for and used again for every opening; what an
/// opening does not set keeps its old value. A popup opens on top of those that are open.
/// </summary>
public sealed partial class PopupManager : DravelObject
{
    /// <summary>Of an overlay that is fully there.</summary>
    internal const float overlayAlpha = 0.8f;

    // Seconds.
    const float appearTime = 0.2f;
    const float overlayFadeInTime = 0.4f;
    const float disappearTime = 0.2f;

    readonly Dictionary<PopupType, BasePopup> popupsPool = [];

    public static PopupManager? instance => Single<PopupManager>.Instance;

    public event PopupEvent.PopupEventHandler? Added;
    public event PopupEvent.PopupEventHandler? Removed;

    /// <summary>The oldest first. One that is closing counts until it is gone.</summary>
    public List<BasePopup> openPopups { get; } = [];

    /// <summary>Opens a popup with its data, as a rule a dictionary. Subscribe to its events afterwards.</summary>
    public BasePopup Add(PopupType type, object? data = null) => Add(GetPopup(type), data)!;

    /// <summary>Opens a message with a single answer. All are keys; without a title it is "".</summary>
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
        openPopups.Remove(popup); // opened again, it moves to the end
        openPopups.Add(popup);
        popup.SceneObject.Active = true;
        try
        {
            popup.Open(data);
        }
        catch
        {
            // half open it would cover the game for good
            openPopups.Remove(popup);
            popup.SceneObject.Active = false;
            throw;
        }
        Added.Raise(handler => handler(this, new(popup.type, popup)));
        if (!popup.isClosing) // there was nothing to show
            ShowOpening(popup);
        return popup;
    }

    /// <summary>The popup of a kind, on top of the others.</summary>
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
            return; // closed already, or never opened
        var popup = GetPopup(type);
        if (!RemoveAfterAnimationCompleted(popup))
            Remove(popup);
    }

    /// <returns>Whether there is an animation: a popup without content has none.</returns>
    public bool RemoveAfterAnimationCompleted(BasePopup popup)
    {
        if (popup.isClosing)
            return true;
        FadeOverlay(popup, overlayAlpha, 0, disappearTime);
        if (popup.content is not { } content)
            return false;
        popup.isClosing = true;
        App.Ui.IgnoreLatePresses(); // what lies behind comes under the finger
        PlaySound(popup, "ScreenClosing");
        content.Transform.LocalScale = Vector3.One;
        App.Tweens.Scale(content, new(1, 0, 1), disappearTime, Ease.InSine, onEnd: () => Remove(popup));
        return true;
    }

    /// <summary>Removes a popup at once.</summary>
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
            popup.SceneObject.Active = openPopups.Contains(popup); // somebody may have opened it again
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

    /// <summary>Closes the newest popup, if one is open.</summary>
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
        var view = ResourceManager.InstantiatePrefab(name, ResourceManager.PrefabType.popups) ?? new(name, Box.Fill()) { new MissingPopup() };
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
        App.Ui.IgnoreLatePresses(appearTime); // or he would answer a question unread, or close it by a press beside it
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
        if (!popup.SceneObject.Name.Contains("Training"))
            SoundManager.instance?.Play(name, ResourceManager.AudioType.others, 0.8f, stopOtherSounds: false, normalize: true);
    }
}
