namespace Pellorin.Ui;

/// <summary>The one short line that tells why something did not work: <c>LogManager.Alert("warehouse_full")</c>.</summary>
public sealed class LogManager : DravelObject
{
    /// <summary>Told to the analytics only.</summary>
    public enum Type { error, warning, info }

    /// <summary>The height above the middle of the screen, in design units.</summary>
    public enum AlertPosition { top = 280, middle = 0, bottom = -280 }

    /// <summary>Between the line and the sides of the window.</summary>
    const float Margin = 40;

    static LogManager? _instance;

    readonly Label text = Kit.Caption(28);
    readonly TextLocalization textLocalization = new();
    readonly CanvasGroup logCanvasGroup = new() { Alpha = 0, CatchesTouches = false };
    AlertPosition alertPosiotion;

    /// <summary>How far the line rises.</summary>
    public float moveOffset { get; init; } = 30;

    /// <summary>Made with the first alert. Null while there is no city to show it over.</summary>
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

    /// <summary>Shows a text in place of the last one.</summary>
    /// <param name="key">Its key.</param>
    /// <param name="type">What the analytics hear.</param>
    /// <param name="color">Nothing for white, or one of <see cref="GUIUtils.GetColor"/>.</param>
    /// <param name="alertPosiotion">Where it shows.</param>
    /// <param name="param">What is filled into the text.</param>
    public static void Alert(string key, Type type = Type.info, Color color = default, AlertPosition alertPosiotion = AlertPosition.top,
        params object?[] param)
    {
        AnalyticController.Instance.LogEvent("InAppAlert", new() { ["AlertKey"] = key, ["AlertType"] = type.ToString() });
        instance?.Prepare(key, color, alertPosiotion, param);
    }

    /// <summary>Says why something cannot be, in the colour for that.</summary>
    public static void Refuse(string key, AlertPosition alertPosiotion = AlertPosition.middle, params object?[] param) =>
        Alert(key, Type.info, GUIUtils.GetColor(GUIUtils.Colors.unavailbledOrange), alertPosiotion, param);

    /// <summary>Takes a text back that is not true any more.</summary>
    public static void Withdraw(string key)
    {
        if (_instance.Alive() is not { } line || line.textLocalization.localizationKey != key)
            return;
        line.CancelDelay(line.Show);
        App.Tweens.Stop(line.SceneObject);
        line.Vanish();
    }

    void Prepare(string key, Color color, AlertPosition position, object?[] param)
    {
        App.Tweens.Stop(SceneObject);
        (Transform.LocalScale, alertPosiotion) = (new(0.5f, 0, 1), position);
        var white = GUIUtils.GetColor(GUIUtils.Colors.availabledWhite);
        text.Color = color == default ? white : color;
        text.Outline = new(3, text.Color == white ? Kit.Night : Kit.Paper); // red is hard to read on the dark plate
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
        var (height, rise) = FindPlace();
        Transform.LocalPosition = new(0, height, 0);
        App.Tweens.Scale(SceneObject, new(1, 1, 1), 0.2f, Ease.OutBack);
        App.Tweens.Fade(SceneObject, 1, 0.1f);
        App.Tweens.MoveAxis(SceneObject, 1, height + rise, 2, Ease.OutSine, onEnd: Vanish);
    }

    /// <summary>
    /// Titles, prices and buttons of what is open stay free: it stands below them, and above a card that explains something, at the
    /// window's edge if need be.
    /// </summary>
    (float Height, float Rise) FindPlace()
    {
        const float Gap = 8;
        var sheet = PopupManager.instance?.openPopups.LastOrDefault()?.content ?? Navigator.instance?.Peek()?.SceneObject.Find("Page");
        var (canvas, room) = (SceneObject.Parent!.Box, SceneObject.Box.ActualSize.Y / 2 + Gap);
        var farthest = canvas.ActualSize.Y / 2 - room;
        if (sheet != null)
            return (Math.Max(HeightOf(sheet.Box.WorldRectangle.Bottom) - room, -farthest), 0);
        var height = (float)alertPosiotion;
        if (ToolTipManager.instance?.toolTip is { } card && HeightOf(card.top) + room is var above && above > height)
            return (Math.Min(above, farthest), 0);
        return (height, moveOffset);

        float HeightOf(float pixels) => canvas.FromWorld(new(0, pixels, 0)).Y;
    }

    void Vanish() => App.Tweens.Fade(SceneObject, 0, 0.4f, Ease.Linear);

    static LogManager? Create(Canvas canvas)
    {
        var line = ResourceManager.InstantiatePrefab(nameof(LogManager), ResourceManager.PrefabType.others);
        line?.SetParent(canvas.SceneObject);
        return line?.Get<LogManager>();
    }
}
