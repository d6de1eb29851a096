namespace Pellorin.Social;

/// <summary>The ranking of the tribes, for older versions of the game rules that do not define it.</summary>
public sealed class TribeRankingTab : RankingTab
{
    public TribeRankingTab()
    {
        (type, minLength, length, nears) = (Types.tribe, 3, 20, 2);
        (board, icon) = ("tribe", "tribe-ranking-icon");
    }
}
