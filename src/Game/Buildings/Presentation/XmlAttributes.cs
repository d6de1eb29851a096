using System.Xml.Linq;

namespace Pellorin.Buildings;

/// <summary>Reads the attributes of an XML element in "assets-data". A missing or unreadable attribute gets its default value.</summary>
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
