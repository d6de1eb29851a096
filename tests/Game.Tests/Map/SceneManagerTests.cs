/*
 * Checks how the records of a loaded player become buildings, and how a building type determines
 * its template and family. The loading tests fill Player.loadedData first and then call BuildCity,
 * because the records are read during that call. The results are then taken from City.mapElements.
 */
using Pellorin.Scripting.Syntax;
using static Pellorin.Map.MapElement.Type;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Map;

public sealed class SceneManagerTests : MapTest
{
    /// <summary>
    /// The counter of the base class is private, so this one also starts at 1. No test here calls
    /// Put, which would hand out the same ids again.
    /// </summary>
    int lastId;

    BuildingData Record(MapElement.Type type, int x = 66, int z = 46) => new(++lastId, (int)type, 0, x, z) { Level = 1 };

    FactoryData Field(int x) => new() { BaseData = Record(plantProducer, x), ProductLine = [], StorageLine = [] };

    /// <summary>
    /// The whole city is built within this call: the tests read the state and the elements right
    /// after it, without letting a frame pass.
    /// </summary>
    void BuildCity() => AppController.instance!.ChangeState(AppController.LoadingStates.loadingMap);

    [Fact]
    public void Records_of_buildings_that_cannot_be_created_are_skipped()
    {
        // The rules of this test do not define the hill.
        Player.loadedData.Decorations = [Record(pyramidGlass), Record(hill3X3), Record(bridge, 70)];
        Player.loadedData.Supports = [Record((MapElement.Type)5, 72)];
        Player.loadedData.Ports = [new() { BaseData = Record(house) }];
        BuildCity();
        Assert.Equal(AppController.LoadingStates.loaded, AppController.instance!.loadingState);
        // Five records lead to three elements, and loading still reaches its final state. The hill
        // has no rule and leaves an error in the log instead of stopping the rest.
        Assert.Equal([typeof(Decorative), typeof(Building), typeof(UnknownBuilding)],
            City.mapElements.Where(thing => thing is not Platform).Select(thing => thing.GetType()));
        // Index 2 works on the unfiltered collection because the platforms come after the
        // buildings.
        Assert.Equal(unknownBuilding, City.mapElements[2].type);
        Assert.Equal(Squares.Length, City.GetPlatformPositions().Count);
        Assert.Contains(LogLines(), line => line.StartsWith("ERROR") && line.Contains("hill3X3"));
    }

    [Fact]
    public void The_first_five_buildings_of_a_type_get_a_tutorial_key()
    {
        // The fields are 2 tiles wide and start at 64, 66 and so on up to 74, so they touch
        // without overlapping. The sixth has no keys, and joining its empty list gives the empty
        // string expected last.
        Player.loadedData.Factories = [.. Enumerable.Range(0, 6).Select(i => Field(64 + 2 * i))];
        BuildCity();
        string[] keys = ["first", "second", "third", "fourth", "fifth"];
        Assert.Equal([.. keys.Select(key => $"point_{key}_plantProducer"), ""],
            City.mapElements.GetAll<Factory2>(plantProducer).Select(field => string.Join(',', field.Get<BuildingTrainingListener>()!.key)));
    }

    [Theory]
    [InlineData(1, 1, "FactorySingle")]
    [InlineData(1, 2, "FactoryAgriculture")]
    [InlineData(3, 1, "FactoryQueued")]
    public void The_template_of_a_factory_depends_on_its_queues_and_products(int queues, int products, string template)
    {
        // The queues decide first: with 3 of them even a single product gives FactoryQueued. With
        // one queue, the number of products chooses between the other two. The type name follows
        // the template, as in FactorySinglecowPrefab.
        var rules = NewRules();
        rules.Instance("cow").Set("maxQueues", queues)
            .Set("availableProducts", ListOf([.. Enumerable.Range(0, products).Select(i => (Expression)i)]));
        ScriptEngine.instance!.SetScript(rules);
        Assert.Equal(template + "cowPrefab", BuildingTemplates.ForFactory((int)cow));
    }

    /// <summary>
    /// The result none covers named types such as harbor and bridge as well as the bare number 5,
    /// so a caller has to handle it and cannot rely on an exception.
    /// </summary>
    [Theory]
    [InlineData(club, SceneManager.BuildingFamily.support)]
    [InlineData(frozen, SceneManager.BuildingFamily.factory)]
    [InlineData(platform, SceneManager.BuildingFamily.obstacle)]
    [InlineData(likeReward, SceneManager.BuildingFamily.decorative)]
    [InlineData(kashiBlock, SceneManager.BuildingFamily.block)]
    [InlineData(bigGenerator, SceneManager.BuildingFamily.residency)]
    [InlineData(harbor, SceneManager.BuildingFamily.none)]
    [InlineData(bridge, SceneManager.BuildingFamily.none)]
    [InlineData((MapElement.Type)5, SceneManager.BuildingFamily.none)]
    public void GetBuildingFamily_returns_the_family_of_a_building_type(MapElement.Type type, SceneManager.BuildingFamily family) =>
        Assert.Equal(family, SceneManager.GetBuildingFamily((int)type));
}
