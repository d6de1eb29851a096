using System.Xml.Linq;

namespace Pellorin.Core;

/// <summary>The words that chats must not show, in the order in which they are replaced.</summary>
public sealed record ProfanitiesFilterData(ProfanityFilterRules[] profanitiesFilter)
{
    /// <summary>Null if the asset cannot be read.</summary>
    public static ProfanitiesFilterData? Load(byte[]? asset) => XmlAsset.Read(asset, "profanities-filter-data") is not { } root ? null : new(
        [.. root.Elements("profanitiesFilter").Elements("p")
            .Select(rule => new ProfanityFilterRules((string?)rule.Attribute("profanity") ?? "", (string?)rule.Attribute("filtered") ?? ""))]);

    public void Save(string path) => new XElement(nameof(ProfanitiesFilterData), new XElement("profanitiesFilter", profanitiesFilter.Select(rule =>
        new XElement("p", new XAttribute("profanity", rule.profanity), new XAttribute("filtered", rule.filtered))))).Save(path);
}

/// <param name="profanity">The text to find.</param>
/// <param name="filtered">What takes its place.</param>
public sealed record ProfanityFilterRules(string profanity, string filtered);
