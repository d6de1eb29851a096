namespace Pellorin.Messaging;

/// <summary>
/// Which messages of the tribe the player has seen: the ids of the newest ones. Several are kept, since the last one may be gone
/// from the list by the next time.
/// </summary>
static class SeenMessages
{
    public static string[] Ids => UserPrefs.GetString(UserPrefs.prefKey.last_seen_chat_message_id) is { Length: > 0 } ids ? ids.Split(',') : [];

    static int KeptIds => int.TryParse(ScriptEngine.instance!.GetConstant("CHAT_LAST_MESSAGE_IDS_COUNT"), out var count) ? count : 20;

    /// <summary>The player has seen the end of the list.</summary>
    public static void Update(List<ChatMessageData> messages)
    {
        if (messages.Count > 0)
            UserPrefs.SetString(UserPrefs.prefKey.last_seen_chat_message_id,
                string.Join(',', messages.TakeLast(KeptIds).Select(message => message.Id)));
    }

    /// <summary>The newest one that is still in the list; -1: none.</summary>
    public static int Find(List<ChatMessageData> messages) =>
        Ids.Reverse().Select(id => messages.FindIndex(message => message.Id == id)).FirstOrDefault(index => index >= 0, -1);
}
