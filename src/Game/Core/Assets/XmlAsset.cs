using System.Xml;
using System.Xml.Linq;

namespace Pellorin.Core;

/// <summary>Reads text assets that are XML.</summary>
public static class XmlAsset
{
    /// <summary>The document's root; null, and an error in the log that names the asset, if it cannot be read.</summary>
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
