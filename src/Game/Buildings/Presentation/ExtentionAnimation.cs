/*
 * Reads a map element type's extension animation from XML.
 */
using System.Xml.Linq;

namespace Pellorin.Buildings;

public sealed record ExtentionAnimation(MapElement.Type type, string animation, int loopTime)
{
    /// <summary>
    /// A missing or unreadable loopTime becomes 0.
    /// </summary>
    internal static ExtentionAnimation Read(XElement record) =>
        new(MapElement.GetType(record.Text("type")), record.Text("animation"), record.Integer("loopTime"));
}
