/*
 * Carries a member's name and score from CoopShipRanking to its row.
 */
namespace Pellorin.Social;

public sealed record CoopShipRankingItemData(string playerName, int point);
