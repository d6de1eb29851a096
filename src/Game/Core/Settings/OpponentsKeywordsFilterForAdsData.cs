using System.Xml.Linq;

namespace Pellorin.Core;

/// <summary>The keywords that identify adverts for competing games.</summary>
public sealed record OpponentsKeywordsFilterForAdsData(string[] filterKeywords)
{
    /// <summary>Reads the keywords from the content of an XML file, or returns null if the file cannot be read.</summary>
    public static OpponentsKeywordsFilterForAdsData? Load(byte[]? asset) =>
        XmlAsset.Read(asset, "opponents-keywords-filter-for-ads") is not { } root ? null : new(
            [.. root.Elements("filterKeywords").Elements("keyword").Select(word => word.Value.Trim()).Where(word => word != "")]);
}
