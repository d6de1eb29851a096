using System.Xml.Linq;

namespace Pellorin.Buildings;

/// <summary>
/// Newly bought land appears on the map block by block. This record describes the position and shape of the gap that is filled last.
/// </summary>
/// <param name="type">Four digits for the neighbors at the top left, top right, bottom left and bottom right.</param>
/// <param name="oddsPower">
/// How strongly a block's distance from the gap raises the chance that the block appears next. The higher the value, the rounder the gap.
/// </param>
public sealed record PlatformUnderConsProgressShapeData(
    string type, Vector3 holeCenterPos, Vector3 holeShapeDefinerVec, int oddsPower)
{
    internal static PlatformUnderConsProgressShapeData Read(XElement record) => new(
        record.Text("type"), Parse(record.Text("holeCenter")), Parse(record.Text("holeShapeDefiner")), record.Integer("oddsPower"));

    static Vector3 Parse(string vector) => vector switch
    {
        "" => default,
        _ when vector.Split(',') is [var x, var y, var z] => new(float.Parse(x), float.Parse(y), float.Parse(z)),
        _ => throw new FormatException($"\"{vector}\" is no vector."),
    };
}
