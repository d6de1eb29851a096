using System.Xml.Linq;

namespace Pellorin.Buildings;

/// <summary>Reads attributes of an XML element, and returns a default value if an attribute is missing or unreadable.</summary>
/// <remarks>Used for the file "assets-data".</remarks>
static class XmlAttributes
{
    extension(XElement record)
    {
        public string Text(string name) => (string?)record.Attribute(name) ?? "";

        public int Integer(string name, int missing = 0) => int.TryParse(record.Text(name), out var value) ? value : missing;

        public float Number(string name) => float.TryParse(record.Text(name), out var value) ? value : 0;

        public bool Flag(string name) => bool.TryParse(record.Text(name), out var value) && value;
    }
}
