using System.Xml.Linq;

namespace Pellorin.Buildings;

/// <summary>The straight path of a meteor that flies past the city.</summary>
/// <remarks>Both ends are in world units from the middle of the map.</remarks>
public sealed record AnimatedMapElementsPath(string name, (int x, int z) startPosition, (int x, int z) endPosition)
{
    internal static AnimatedMapElementsPath Read(XElement record) =>
        new(record.Text("name"), Parse(record.Text("startPos")), Parse(record.Text("endPos")));

    static (int, int) Parse(string position) => position switch
    {
        "" => default,
        _ when position.Split(',') is [var x, var z] => (int.Parse(x), int.Parse(z)),
        _ => throw new FormatException($"\"{position}\" is no position."),
    };
}
