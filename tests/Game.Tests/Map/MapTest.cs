/*
 * Builds a small session without a saved city for the map tests. xUnit creates a new instance for
 * each test case, so each one starts with its own player, city and grid. The constructor first
 * puts the session objects into the scene, then gives the script engine its rules, and initializes
 * the player last. Derived tests add buildings with Put and then query City or Grid.
 */
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Map;

/// <summary>Base class for tests with an empty map. The rules define the sizes of some building types.</summary>
public abstract class MapTest : GameTest
{
    /// <summary>The corner tiles of the four squares of land.</summary>
    protected static readonly IntVector2[] Squares = [new(64, 44), new(72, 44), new(64, 52), new(72, 52)];

    /// <summary>
    /// Source of the building ids. It is raised before use, so the first building gets 1.
    /// </summary>
    int lastId;

    protected MapTest()
    {
        BuildingTemplates.Register();
        var engine = new ScriptEngine();
        App.Scenes.Open.Last().Add(new SceneObject("Session")
        {
            new PersistanceScript(), new TimeManager(), new NetworkManager(), new Localization(), Player, engine, new OrderProvider(),
            new AppController { assetsData = AssetsData.Load(File.ReadAllBytes(Path.Combine(ShippedContent, "Texts", "assets-data.xml"))) },
            City, Grid, new ProperPositionFactory(), new SceneObject("Sound") { new SoundManager() },
        });
        var rules = NewRules();
        // The corners lie 8 tiles apart and platforms are 8 by 8, so the squares join without gap
        // or overlap. Changing one of the two also changes the edges that other tests expect.
        rules.Formula("get_extension_positions", Return(ListOf([.. Squares.Select(square => MapOf(("x", square.x), ("z", square.z)))])));
        (string, int, int)[] sizes =
        [
            ("house", 3, 3), ("plantProducer", 2, 2), ("bridge", 4, 2), ("pyramidGlass", 1, 1), ("grassFloor", 1, 1),
            ("lineLightSingle", 1, 1), ("singleBlock", 1, 1), ("unknownBuilding", 3, 3), ("platform", 8, 8), ("extension", 8, 8),
        ];
        // Only the types in this table have rules. A test that puts another type has to add it
        // here, while SceneManagerTests depends on hill3X3 being absent.
        foreach (var (kind, x, z) in sizes)
            rules.Instance(kind).Set("tileX", x).Set("tileY", z).Set("constructionTime", 100).Set("maxQueues", 3)
                .Set("maxStorage", 3).Set("collectItemCount", 1);
        engine.SetScript(rules);
        Assert.True(Player.Init(new() { Name = "Rovi", SettingsData = new() { SettingsData = [], IsFilled = true }, Storage = [] }));
    }

    /// <summary>
    /// Initializers run before the constructor of the base class, so these three objects exist
    /// before they join the scene in the constructor body.
    /// </summary>
    protected Player Player { get; } = new();
    protected SceneManager City { get; } = new();
    protected TileManager2 Grid { get; } = new();

    /// <summary>Creates a building on the map, with its corner on the given tile.</summary>
    protected Building Put(MapElement.Type type, int x, int z, int level = 1) => Put(new Building(), type, x, z, level);

    protected T Put<T>(T building, MapElement.Type type, int x, int z, int level = 1) where T : Building
    {
        // The building joins the scene first, then receives its record, and only then enters the
        // city. AddBuilding needs the type and the corner tile from that record to occupy the
        // right tiles.
        App.Scenes.Open.Last().Add(new SceneObject("") { building });
        building.Init(new(++lastId, (int)type, 0, x, z) { Level = level });
        City.AddBuilding(building);
        return building;
    }

    /// <summary>Returns the position of a tile's center in the world.</summary>
    protected Vector3 MiddleOf(int x, int z) => Grid.GetCenterPosition(Grid.GetFloorTile(x, z)!.globalPosition, new(1, 1));
}
