using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Messaging;

/// <summary>Keeps the session with the message broker alive.</summary>
public sealed class ChatWatchdogHandler : LoadingStateHandler
{
    public static ChatWatchdogHandler? instance => Single<ChatWatchdogHandler>.Instance;

    public void InitializeMqttManager()
    {
    }
}
