namespace Pellorin.Scripting;

/// <summary>Events that the server's JavaScript program raises in the game, on the game thread.</summary>
/// <remarks>The events are static, so subscribers must unsubscribe before they are destroyed.</remarks>
public static class JsScriptClientEvents
{
    public enum JsScriptClientEventType
    {
        QuestStateUpdated,
        QuestRewardCollected,
        QuestButtonVisibilityUpdated,
        TutorialStepCompleted,
    }

    /// <summary>Handles an event that the server's JavaScript program has raised.</summary>
    /// <param name="sender">Always null.</param>
    /// <param name="data">The properties of the object that the program has passed with the event.</param>
    public delegate void Handler(object? sender, Dictionary<string, object?> data);

    static readonly Handler?[] handlers = new Handler?[Enum.GetValues<JsScriptClientEventType>().Length];

    static JsScriptClientEvents() => App.Starting += () => Array.Clear(handlers);

    /// <summary>Raised when the state of a quest has changed, with the "id" and "newState" of the quest in the data.</summary>
    public static event Handler? QuestStateUpdated
    {
        add => Add(JsScriptClientEventType.QuestStateUpdated, value);
        remove => Remove(JsScriptClientEventType.QuestStateUpdated, value);
    }

    public static event Handler? QuestRewardCollected
    {
        add => Add(JsScriptClientEventType.QuestRewardCollected, value);
        remove => Remove(JsScriptClientEventType.QuestRewardCollected, value);
    }

    public static event Handler? QuestButtonVisibilityUpdated
    {
        add => Add(JsScriptClientEventType.QuestButtonVisibilityUpdated, value);
        remove => Remove(JsScriptClientEventType.QuestButtonVisibilityUpdated, value);
    }

    /// <summary>Raised when the player has completed a step of the tutorial, with the "key" of the step in the data.</summary>
    /// <remarks>Only the tutorial of the JavaScript program raises this event.</remarks>
    public static event Handler? TutorialStepCompleted
    {
        add => Add(JsScriptClientEventType.TutorialStepCompleted, value);
        remove => Remove(JsScriptClientEventType.TutorialStepCompleted, value);
    }

    /// <summary>Raises one of the events of this class, given by its name, such as "QuestStateUpdated", or by its number.</summary>
    /// <remarks>The handlers run immediately on the game thread, or in the next frame if another thread calls this method.</remarks>
    public static void EmitEvent(string? eventTypeStr, Dictionary<string, object?>? data)
    {
        if (!Enum.TryParse<JsScriptClientEventType>(eventTypeStr, out var type) || eventTypeStr!.Contains(','))
            Qeltlogger.LogError($"JsScriptClinetEvents.EmitEvent: event type '{eventTypeStr}' is not valid.");
        else if (!Enum.IsDefined(type))
            Qeltlogger.LogError($"JsScriptClinetEvents.EmitEvent: event type '{eventTypeStr}' is not handled in function.");
        else
            App.MainThread.Run(() => handlers[(int)type].Raise(handler => handler(null, data ?? [])));
    }

    static void Add(JsScriptClientEventType type, Handler? handler)
    {
        lock (handlers)
            Subscribers.AddOnce(ref handlers[(int)type], handler);
    }

    static void Remove(JsScriptClientEventType type, Handler? handler)
    {
        lock (handlers)
            Subscribers.Remove(ref handlers[(int)type], handler);
    }
}
