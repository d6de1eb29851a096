using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Messaging;

/// <summary>The chat of the player's tribe.</summary>
public sealed class TribeChatController : LoadingStateHandler
{
    public static TribeChatController? instance => Single<TribeChatController>.Instance;
}
