using System.Xml.Linq;

namespace Pellorin.Buildings;

/// <summary>The speed, animation and sound of a type of meteor that flies past the city, and the paths that it can take.</summary>
/// <param name="loop">Whether the meteor's animation repeats. If not, the meteor disappears at the end of the animation.</param>
/// <param name="possiblePaths">The names of the paths that the meteor can take. One of them is chosen at random.</param>
public sealed record AnimatedMapElementsRules(
    string name, float speed, bool loop, string sortingLayer, string selectSFX, string[] possiblePaths)
{
    public MapElement.Type type { get; } = MapElement.GetType(name);

    internal static AnimatedMapElementsRules Read(XElement record) => new(
        record.Text("name"), record.Number("speed"), record.Flag("loop"), record.Text("sortingLayer"), record.Text("selectSFX"),
        record.Text("pathTypes").Split(',', StringSplitOptions.RemoveEmptyEntries));
}
