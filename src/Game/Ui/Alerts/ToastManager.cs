namespace Pellorin.Ui;

/// <summary>A wish to tell the player of something that happened elsewhere.</summary>
/// <param name="type">The kind of card.</param>
/// <param name="callback">What a tap on it does.</param>
/// <param name="bundle">A dictionary: "icon" is a picture, "text" a key, "textParam" what is filled into it.</param>
public sealed record ToastQueueData(ToastManager.Type type, Action? callback, object? bundle);

/// <summary>Shows toasts, one after another. Its object is off while there are none.</summary>
public sealed class ToastManager : DravelObject, ILateFrameHook
{
    public enum Type { none, simple, achievement }

    /// <summary>Requests that may wait; there is no point in old news.</summary>
    const int toastQueueMaxLength = 2;

    /// <summary>Beginners have enough to look at.</summary>
    const int LastLevelWithout = 2;

    const float SecondsOnScreen = 4;

    /// <summary>From below the screen, in design units.</summary>
    const float offsetY = 360;

    readonly Dictionary<Type, BaseToast> toastsPool = [];
    readonly Queue<ToastQueueData> toastsQueue = [];

    /// <summary>Of the live one on the screen. None pass while it waits for its place.</summary>
    float secondsLeft;

    public static ToastManager? instance => Single<ToastManager>.Instance;

    public BaseToast? liveToast { get; private set; }

    public void AddToQueue(ToastQueueData request)
    {
        if (toastsQueue.Count >= toastQueueMaxLength || _player.level <= LastLevelWithout)
            return;
        toastsQueue.Enqueue(request);
        if (liveToast == null)
            Show();
    }

    /// <param name="time">Seconds.</param>
    /// <param name="delay">Seconds before it moves.</param>
    public void Show(float time = 0.5f, float delay = 0)
    {
        if (!toastsQueue.TryDequeue(out var request))
            return;
        SceneObject.Active = true;
        if (GetToast(request.type) is not { } card)
        {
            Next();
            return;
        }
        liveToast = card;
        card.SetData(request);
        card.reservedPosition ??= card.SceneObject.Box.AnchoredPosition;
        var rest = card.reservedPosition.Value;
        Slide(card, rest - new Vector2(0, offsetY), rest, time, delay, Ease.OutQuart, card.OnShowTransitionCompleted);
        secondsLeft = SecondsOnScreen;
    }

    public void Hide(float time = 0.5f, float delay = 0)
    {
        if (liveToast is not { reservedPosition: { } rest } card)
            return;
        secondsLeft = float.PositiveInfinity;
        card.OnHideTransitionStarted();
        Slide(card, card.SceneObject.Box.AnchoredPosition, rest - new Vector2(0, offsetY), time, delay, Ease.InQuart, () =>
        {
            card.OnOnHideTransitionCompleted();
            liveToast = null;
            Next();
        });
    }

    /// <summary>Ends the card's time now.</summary>
    public void Finish() => Hide();

    /// <summary>The card of a kind, in front of all others.</summary>
    public BaseToast? GetToast(Type type)
    {
        if (!toastsPool.TryGetValue(type, out var card))
        {
            if (ResourceManager.InstantiatePrefab(type + "_Toast", ResourceManager.PrefabType.toasts)?.Get<BaseToast>() is not { } made)
                return null;
            toastsPool[type] = card = made;
            card.SceneObject.SetParent(SceneObject);
        }
        card.SceneObject.SiblingIndex = int.MaxValue;
        return card;
    }

    /// <summary>
    /// Cards rest above what is open along the window's lower edge: seeds, tools and their buttons stay free. Pages and popups have
    /// theirs just there, so until these are closed a card waits below the window.
    /// </summary>
    public void OnLateFrame()
    {
        const float Speed = 12;
        var (box, window) = (SceneObject.Box, SceneObject.Parent!.Box);
        var screen = Navigator.instance?.Peek()?.SceneObject;
        var sheet = screen?.Find("Sheet")?.Box;
        var waits = screen != null && sheet == null || PopupManager.instance?.openPopups.Count > 0;
        var edge = waits ? -offsetY : sheet == null ? 0 : Math.Max(0, window.ShareAt(new(0, sheet.WorldRectangle.Top)).Y * window.Height);
        box.AnchoredPosition += new Vector2(0, (edge - box.AnchoredPosition.Y) * Math.Min(1, Speed * App.DeltaTime));
        if (!waits && (secondsLeft -= App.DeltaTime) <= 0)
            Hide();
    }

    void Next()
    {
        if (toastsQueue.Count == 0)
            SceneObject.Active = false;
        else
            Show();
    }

    static void Slide(BaseToast card, Vector2 from, Vector2 to, float time, float delay, Ease ease, Action onEnd)
    {
        App.Tweens.Stop(card.SceneObject);
        card.SceneObject.Box.AnchoredPosition = from;
        App.Tweens.Value(card.SceneObject, 0, 1, part => card.SceneObject.Box.AnchoredPosition = Vector2.Lerp(from, to, part), time, ease, delay, onEnd);
    }
}
