namespace Pellorin.Ui;

/// <summary>A request to display a toast, which is a short message at the lower edge of the window.</summary>
/// <param name="callback">Called when the player clicks the toast.</param>
/// <param name="bundle">
/// A dictionary with the content: "icon" is the name of an image, "text" a text key, and "textParam" the argument that is inserted into the
/// text.
/// </param>
public sealed record ToastQueueData(ToastManager.Type type, Action? callback, object? bundle);

/// <summary>Displays toasts, short messages at the lower edge of the window, one after the other.</summary>
/// <remarks>Its object becomes inactive when the last toast has disappeared, and active again with the next toast.</remarks>
public sealed class ToastManager : DravelObject, ILateFrameHook
{
    public enum Type { none, simple, achievement }

    /// <summary>The maximum number of toasts that can wait to be displayed.</summary>
    /// <remarks>Further toasts are dropped, because their news would be outdated when they appear.</remarks>
    const int toastQueueMaxLength = 2;

    /// <summary>The highest player level at which no toasts are displayed, so that toasts do not distract new players.</summary>
    const int LastLevelWithoutToasts = 2;

    const float SecondsOnScreen = 4;

    /// <summary>The distance over which a toast slides in from below, in design units.</summary>
    const float offsetY = 360;

    readonly Dictionary<Type, BaseToast> toastsPool = [];
    readonly Queue<ToastQueueData> toastsQueue = [];

    public static ToastManager? instance => Single<ToastManager>.Instance;

    public BaseToast? liveToast { get; private set; }

    public void AddToQueue(ToastQueueData request)
    {
        if (toastsQueue.Count >= toastQueueMaxLength || _player.level <= LastLevelWithoutToasts)
            return;
        toastsQueue.Enqueue(request);
        if (liveToast == null)
            Show();
    }

    /// <summary>Displays the next waiting toast, if there is any, with an entrance animation of the given duration in seconds.</summary>
    /// <param name="delay">The delay before the animation in seconds.</param>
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
        Delay(Finish, SecondsOnScreen);
    }

    public void Hide(float time = 0.5f, float delay = 0)
    {
        if (liveToast is not { reservedPosition: { } rest } card)
            return;
        card.OnHideTransitionStarted();
        Slide(card, card.SceneObject.Box.AnchoredPosition, rest - new Vector2(0, offsetY), time, delay, Ease.InQuart, () =>
        {
            card.OnOnHideTransitionCompleted();
            liveToast = null;
            Next();
        });
    }

    /// <summary>Hides the visible toast, because its display time is over or the player has clicked it.</summary>
    public void Finish()
    {
        CancelDelay(Finish);
        Hide();
    }

    /// <summary>Returns the toast object of the given type, or null if this type has no template.</summary>
    /// <remarks>Creates the object on first use, and moves it in front of the other toasts.</remarks>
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
    /// Keeps toasts above an open sheet, which is a screen that covers the lower part of the window, and above the input field of a chat.
    /// </summary>
    /// <remarks>So the buttons of the sheet stay usable, and players see what they write.</remarks>
    public void OnLateFrame()
    {
        const float Speed = 12;
        var (box, window) = (SceneObject.Box, SceneObject.Parent!.Box);
        var screen = Navigator.instance?.Peek()?.SceneObject;
        var covered = screen?.Find("Sheet") ?? screen?.GetInChildren<ChatBox>()?.SceneObject.Find("Write");
        var edge = covered == null ? 0 : Math.Max(0, window.FractionAt(new(0, covered.Box.WorldRectangle.Top)).Y * window.Height);
        box.AnchoredPosition += new Vector2(0, (edge - box.AnchoredPosition.Y) * Math.Min(1, Speed * App.DeltaTime));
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
        App.Tweens.Value(card.SceneObject, 0, 1, part => card.SceneObject.Box.AnchoredPosition = Vector2.Lerp(from, to, part), time, ease,
            delay, onEnd);
    }
}
