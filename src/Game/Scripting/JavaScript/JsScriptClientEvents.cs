namespace Pellorin.Scripting;

/// <summary>
/// What the program tells the game. Handlers run on the game thread and outlive a session: whoever subscribes unsubscribes
/// before it is destroyed.
/// </summary>
public static class JsScriptClientEvents
{
    public enum JsScriptClientEventType
    {
        QuestStateUpdated,
        QuestRewardCollected,
        QuestButtonVisibilityUpdated,
        TutorialStepCompleted,
    }

    /// <param name="sender">Always null.</param>
    /// <param name="data">The properties of the object that the program sent along.</param>
    public delegate void Handler(object? sender, Dictionary<string, object?> data);

    static readonly Handler?[] handlers = new Handler?[Enum.GetValues<JsScriptClientEventType>().Length];

    static JsScriptClientEvents() => App.Starting += () => Array.Clear(handlers);

    /// <summary>Data: "id" and "newState".</summary>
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

    /// <summary>Data: "key" of the step.</summary>
    public static event Handler? TutorialStepCompleted
    {
        add => Add(JsScriptClientEventType.TutorialStepCompleted, value);
        remove => Remove(JsScriptClientEventType.TutorialStepCompleted, value);
    }

    /// <summary>Raises an event by its name or number: at once on the game thread, from the script worker in the next frame.</summary>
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
