using Pellorin.Core;

namespace Pellorin.Social;

/// <summary>One ranking list.</summary>
public sealed class RankingView : DravelObject
{
}
