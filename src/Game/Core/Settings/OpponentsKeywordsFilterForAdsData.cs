using System.Xml.Linq;

namespace Pellorin.Core;

/// <summary>Words by which the advert of a competing game is known.</summary>
public sealed record OpponentsKeywordsFilterForAdsData(string[] filterKeywords)
{
    /// <summary>Null if the asset cannot be read.</summary>
    public static OpponentsKeywordsFilterForAdsData? Load(byte[]? asset) =>
        XmlAsset.Read(asset, "opponents-keywords-filter-for-ads") is not { } root ? null : new(
            [.. root.Elements("filterKeywords").Elements("keyword").Select(word => word.Value.Trim()).Where(word => word != "")]);
}
