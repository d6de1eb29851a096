namespace Pellorin.Messaging;

/// <summary>Stores on this device which messages of the tribe chat the player has seen.</summary>
/// <remarks>
/// The ids of the newest seen messages are stored. One id is not enough, because that message may have disappeared from the list by the
/// next time.
/// </remarks>
static class SeenMessages
{
    public static string[] Ids =>
        UserPrefs.GetString(UserPrefs.prefKey.last_seen_chat_message_id) is { Length: > 0 } ids ? ids.Split(',') : [];

    static int KeptIds => int.TryParse(ScriptEngine.instance!.GetConstant("CHAT_LAST_MESSAGE_IDS_COUNT"), out var count) ? count : 20;

    /// <summary>Marks the given messages of the tribe chat as seen by the player.</summary>
    public static void Update(List<ChatMessageData> messages)
    {
        if (messages.Count > 0)
            UserPrefs.SetString(UserPrefs.prefKey.last_seen_chat_message_id,
                string.Join(',', messages.TakeLast(KeptIds).Select(message => message.Id)));
    }

    /// <summary>
    /// Returns the index of the newest message that the player has already seen, or -1 if there is no seen message in the list.
    /// </summary>
    public static int Find(List<ChatMessageData> messages) =>
        Ids.Reverse().Select(id => messages.FindIndex(message => message.Id == id)).FirstOrDefault(index => index >= 0, -1);
}
