namespace Pellorin.Social;

/// <summary>The tribes' board, for rules that do not know it yet.</summary>
public sealed class TribeRankingTab : RankingTab
{
    public TribeRankingTab()
    {
        (type, minLength, length, nears) = (Types.tribe, 3, 20, 2);
        (board, icon) = ("tribe", "tribe-ranking-icon");
    }
}
