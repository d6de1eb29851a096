using System.Xml.Linq;

namespace Pellorin.LocalServer;

/// <summary>What no part of the game begins without.</summary>
public sealed class NumberContentTests
{
    [Fact]
    public void NoNumberIsTakenTwice() =>
        Assert.Equal([], SharedNumbers<MapElement.Type>().Concat(SharedNumbers<Resource.Type>()));

    [Fact]
    public void EveryKindInAssetsDataHasANumber() => Assert.Equal([],
        XDocument.Load(Path.Combine(new Platform().ContentFolder, "Texts", "assets-data.xml")).Descendants("building")
            .Select(thing => thing.Attribute("name")!.Value).Except(Enum.GetNames<MapElement.Type>()).Select(name => $"{name} is not in MapElement.Type"));

    static IEnumerable<string> SharedNumbers<T>() where T : struct, Enum => Enum.GetNames<T>().GroupBy(name => Convert.ToInt32(Enum.Parse<T>(name)))
        .Where(names => names.Count() > 1).Select(names => $"{string.Join(" and ", names)} have the number {names.Key}");
}
