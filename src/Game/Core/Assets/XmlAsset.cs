using System.Xml;
using System.Xml.Linq;

namespace Pellorin.Core;

/// <summary>Reads content files in XML format.</summary>
public static class XmlAsset
{
    /// <summary>Returns the root element of a content file in XML format, or null if the file is missing or cannot be read.</summary>
    /// <param name="asset">The content of the file, or null if it is missing.</param>
    /// <param name="name">The name of the file, for the error message in the log if it cannot be read.</param>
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
