namespace Pellorin.Ui;

/// <summary>Displays alerts, which are short messages over the game that explain, for example, why an action has failed.</summary>
/// <remarks>Only one alert is visible at a time. Example: <c>LogManager.Alert("warehouse_full")</c>.</remarks>
public sealed class LogManager : DravelObject
{
    /// <summary>The severity of an alert, which is only reported to the analytics and does not change the alert's appearance.</summary>
    public enum Type { error, warning, info }

    /// <summary>The vertical position of an alert, as a distance above the middle of the screen in design units.</summary>
    public enum AlertPosition { top = 280, middle = 0, bottom = -280 }

    /// <summary>The minimum distance between an alert and the sides of the window, in design units.</summary>
    const float Margin = 40;

    static LogManager? _instance;

    readonly Label text = Kit.Caption(28);
    readonly TextLocalization textLocalization = new();
    readonly CanvasGroup logCanvasGroup = new() { Alpha = 0, CatchesTouches = false };
    AlertPosition alertPosiotion;

    static LogManager() => Scenes.Replaced += () => _instance = null;

    /// <summary>The distance that an alert moves up while it is visible, in design units.</summary>
    public float moveOffset { get; init; } = 30;

    /// <summary>The only object of this class, or null if the city's scene has not been loaded yet.</summary>
    /// <remarks>The object is created on first use.</remarks>
    public static LogManager? instance => _instance.Alive() ?? (GUIUtils.canvas is { } canvas ? _instance = Create(canvas) : null);

    public static SceneObject Build()
    {
        var line = new LogManager();
        line.text.Wraps = true;
        return new(nameof(LogManager), new Box())
        {
            line,
            line.logCanvasGroup,
            Kit.Picture("notice"),
            new Column { Padding = new(34, 12, 34, 13) },
            new SceneObject("Text", Box.Top()) { line.text, line.textLocalization },
        };
    }

    /// <summary>Displays an alert (a short message over the game) with the given text key, and replaces the previous alert.</summary>
    /// <param name="type">The type of the alert for the analytics.</param>
    /// <param name="color">The color of the text, such as a color from <see cref="GUIUtils.GetColor"/>. The default is white.</param>
    /// <param name="param">The arguments that are inserted into the text.</param>
    public static void Alert(string key, Type type = Type.info, Color color = default, AlertPosition alertPosiotion = AlertPosition.top,
        params object?[] param)
    {
        AnalyticController.Instance.LogEvent("InAppAlert", new() { ["AlertKey"] = key, ["AlertType"] = type.ToString() });
        instance?.Prepare(key, color, alertPosiotion, param);
    }

    /// <summary>Displays an orange alert with the given text key, which explains to the player why an action is not possible.</summary>
    public static void Refuse(string key, AlertPosition alertPosiotion = AlertPosition.middle, params object?[] param) =>
        Alert(key, Type.info, GUIUtils.GetColor(GUIUtils.Colors.unavailbledOrange), alertPosiotion, param);

    void Prepare(string key, Color color, AlertPosition position, object?[] param)
    {
        App.Tweens.Stop(SceneObject);
        (Transform.LocalScale, alertPosiotion) = (new(0.5f, 0, 1), position);
        var white = GUIUtils.GetColor(GUIUtils.Colors.availabledWhite);
        text.Color = color == default ? white : color;
        // Colored text is hard to read on the dark background, so it gets a light outline.
        text.Outline = new(3, text.Color == white ? Kit.Night : Kit.Paper);
        textLocalization.SetText(true, key, param);
        SceneObject.Box.MaxWidth = SceneObject.Parent!.Box.Width - 2 * Margin;
        CancelDelay(Show);
        Delay(Show, 0.1f);
        _soundManager?.Play("log-info", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: true, normalize: false);
    }

    void Show()
    {
        SceneObject.SiblingIndex = int.MaxValue;
        logCanvasGroup.Alpha = 0;
        Transform.LocalPosition = new(0, (float)alertPosiotion, 0);
        App.Tweens.Scale(SceneObject, new(1, 1, 1), 0.2f, Ease.OutBack);
        App.Tweens.Fade(SceneObject, 1, 0.1f);
        App.Tweens.MoveAxis(SceneObject, 1, (float)alertPosiotion + moveOffset, 2, Ease.OutSine, onEnd: Vanish);
    }

    void Vanish() => App.Tweens.Fade(SceneObject, 0, 0.4f, Ease.Linear);

    static LogManager? Create(Canvas canvas)
    {
        var line = ResourceManager.InstantiatePrefab(nameof(LogManager), ResourceManager.PrefabType.others);
        line?.SetParent(canvas.SceneObject);
        return line?.Get<LogManager>();
    }
}
