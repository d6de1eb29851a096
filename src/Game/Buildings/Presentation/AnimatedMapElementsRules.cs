using System.Xml.Linq;

namespace Pellorin.Buildings;

/// <summary>Something that flies past the city.</summary>
/// <param name="loop">Its animation repeats; otherwise it is gone when that ends.</param>
/// <param name="possiblePaths">It takes one of them by chance.</param>
public sealed record AnimatedMapElementsRules(
    string name, float speed, bool loop, string sortingLayer, string selectSFX, string[] possiblePaths)
{
    public MapElement.Type type { get; } = MapElement.GetType(name);

    internal static AnimatedMapElementsRules Read(XElement record) => new(
        record.Text("name"), record.Number("speed"), record.Flag("loop"), record.Text("sortingLayer"), record.Text("selectSFX"),
        record.Text("pathTypes").Split(',', StringSplitOptions.RemoveEmptyEntries));
}
