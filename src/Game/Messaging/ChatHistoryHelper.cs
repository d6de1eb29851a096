using System.Text;
using System.Text.Json;

namespace Pellorin.Messaging;

/// <summary>Loads the earlier messages of a chat from the chat history service.</summary>
public static class ChatHistoryHelper
{
    const string serviceName = "mqttHistory";

    static string? hostName;

    static ChatHistoryHelper() => App.Starting += () => hostName = null;

    /// <summary>Returns the latest messages of a chat topic, or null if they cannot be loaded.</summary>
    /// <remarks>The messages have the order in which the chat history service sends them.</remarks>
    public static async Task<List<ChatMessageData>?> TryGetChatHistoryAsync(string topic)
    {
        try
        {
            hostName ??= ScriptEngine.instance!.EvaluateFormula("get_service_hostname",
                ("service", serviceName), ("region", AppController.instance!.connection.ToString())).AsString;
            var answer = await SendRequestWrapper.SendAsync($"{hostName}/api/v1/history/?topic={topic}", "",
                Request.RequestType.GET, reloadOnServerFailure: false);
            return [.. DeserializeHistory(Encoding.UTF8.GetString(answer.data!))
                .Select(item => ThriftCodec.FromBytes<ChatMessageData>(Convert.FromBase64String(item)))];
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarning($"Loading chat history failed with exception: {error}");
            return null;
        }
    }

    static string[] DeserializeHistory(string text) =>
        JsonSerializer.Deserialize<string[]>(text) ?? throw new FormatException("The history is null.");
}
