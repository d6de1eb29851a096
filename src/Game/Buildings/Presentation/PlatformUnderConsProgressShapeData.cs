using System.Xml.Linq;

namespace Pellorin.Buildings;

/// <summary>The hole that is left while new land grows together.</summary>
/// <param name="type">Four digits, for the neighbours at the top left, top right, bottom left and bottom right.</param>
/// <param name="oddsPower">The higher, the rounder the hole.</param>
public sealed record PlatformUnderConsProgressShapeData(
    string type, Vector3 holeCenterPos, Vector3 holeShapeDefinerVec, int oddsPower)
{
    internal static PlatformUnderConsProgressShapeData Read(XElement record) => new(
        record.Text("type"), Parse(record.Text("holeCenter")), Parse(record.Text("holeShapeDefiner")), record.Whole("oddsPower"));

    static Vector3 Parse(string vector) => vector switch
    {
        "" => default,
        _ when vector.Split(',') is [var x, var y, var z] => new(float.Parse(x), float.Parse(y), float.Parse(z)),
        _ => throw new FormatException($"\"{vector}\" is no vector."),
    };
}
