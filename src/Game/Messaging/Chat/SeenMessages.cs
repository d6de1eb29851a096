namespace Pellorin.Messaging;

/// <summary>
/// Stores on this device which messages of the tribe chat the player has seen, as the ids of the newest ones. Several ids are stored,
/// because the last message may have disappeared from the list by the next time.
/// </summary>
static class SeenMessages
{
    public static string[] Ids =>
        UserPrefs.GetString(UserPrefs.prefKey.last_seen_chat_message_id) is { Length: > 0 } ids ? ids.Split(',') : [];

    static int KeptIds => int.TryParse(ScriptEngine.instance!.GetConstant("CHAT_LAST_MESSAGE_IDS_COUNT"), out var count) ? count : 20;

    /// <summary>Stores the newest messages of the tribe chat as seen. Called when the player has reached the end of the list.</summary>
    public static void Update(List<ChatMessageData> messages)
    {
        if (messages.Count > 0)
            UserPrefs.SetString(UserPrefs.prefKey.last_seen_chat_message_id,
                string.Join(',', messages.TakeLast(KeptIds).Select(message => message.Id)));
    }

    /// <summary>Returns the index of the newest message that the player has already seen, or -1 if the list contains none.</summary>
    public static int Find(List<ChatMessageData> messages) =>
        Ids.Reverse().Select(id => messages.FindIndex(message => message.Id == id)).FirstOrDefault(index => index >= 0, -1);
}
