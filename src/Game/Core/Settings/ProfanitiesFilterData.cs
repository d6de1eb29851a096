using System.Xml.Linq;

namespace Pellorin.Core;

/// <summary>The words that must not appear in texts by players, such as chat messages, with the replacement for each.</summary>
/// <remarks>The words are replaced in this order.</remarks>
public sealed record ProfanitiesFilterData(ProfanityFilterRules[] profanitiesFilter)
{
    /// <summary>
    /// Reads the forbidden words and their replacements from the content of an XML file, or returns null if the file cannot be read.
    /// </summary>
    public static ProfanitiesFilterData? Load(byte[]? asset) =>
        XmlAsset.Read(asset, "profanities-filter-data") is not { } root ? null : new(
        [.. root.Elements("profanitiesFilter").Elements("p")
            .Select(rule => new ProfanityFilterRules((string?)rule.Attribute("profanity") ?? "",
                (string?)rule.Attribute("filtered") ?? ""))]);

    public void Save(string path) =>
        new XElement(nameof(ProfanitiesFilterData), new XElement("profanitiesFilter", profanitiesFilter.Select(rule =>
        new XElement("p", new XAttribute("profanity", rule.profanity), new XAttribute("filtered", rule.filtered))))).Save(path);
}

/// <summary>A word that must not appear in texts by players, and its replacement.</summary>
public sealed record ProfanityFilterRules(string profanity, string filtered);
