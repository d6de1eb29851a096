using System.Text;
using System.Text.Json;

namespace Pellorin.Messaging;

/// <summary>Asks the history service what was said while the player was away.</summary>
public static class ChatHistoryHelper
{
    const string serviceName = "mqttHistory";

    static string? hostName;

    static ChatHistoryHelper() => App.Starting += () => hostName = null;

    /// <returns>The topic's last messages in the service's order; null if it did not tell.</returns>
    public static async Task<List<ChatMessageData>?> TryGetChatHistoryAsync(string topic)
    {
        try
        {
            hostName ??= ScriptEngine.instance!.EvaluateFormula("get_service_hostname",
                ("service", new(serviceName)), ("region", new(AppController.instance!.connection.ToString()))).AsString;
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
