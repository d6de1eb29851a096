using System.Xml;
using System.Xml.Linq;

namespace Pellorin.Core;

/// <summary>Reads content files in XML format.</summary>
public static class XmlAsset
{
    /// <summary>
    /// Returns the root element of an XML asset, or null if the asset is missing or cannot be read. An unreadable asset is also logged as
    /// an error, with the given name.
    /// </summary>
    public static XElement? Read(byte[]? asset, string name)
    {
        try
        {
            return asset == null ? null : XDocument.Load(new MemoryStream(asset)).Root;
        }
        catch (XmlException exception)
        {
            Qeltlogger.LogError($"{name} cannot be read: {exception.Message}");
            return null;
        }
    }
}
