/*
 * Finds mistakes in the type numbers and the building names of the content file. Both tests
 * collect one sentence for each mistake and expect none, so a failure names the types.
 */
using System.Xml.Linq;

namespace Pellorin.LocalServer;

/// <summary>Checks the numbers of building and item types without starting the game, which could not start with wrong ones.</summary>
public sealed class NumberContentTests
{
    [Fact]
    public void No_two_types_have_the_same_number() =>
        Assert.Equal([], SharedNumbers<MapElement.Type>().Concat(SharedNumbers<Resource.Type>()));

    [Fact]
    public void Every_building_in_assets_data_has_a_number() => Assert.Equal([],
        XDocument.Load(Path.Combine(new Platform().ContentFolder, "Texts", "assets-data.xml")).Descendants("building")
            .Select(thing => thing.Attribute("name")!.Value).Except(Enum.GetNames<MapElement.Type>())
            .Select(name => $"{name} is not in MapElement.Type"));

    /// <summary>
    /// Starts from the names, because names with one number parse to equal values and so fall into
    /// one group.
    /// </summary>
    static IEnumerable<string> SharedNumbers<T>() where T : struct, Enum =>
        Enum.GetNames<T>().GroupBy(name => Convert.ToInt32(Enum.Parse<T>(name)))
        .Where(names => names.Count() > 1).Select(names => $"{string.Join(" and ", names)} have the number {names.Key}");
}
