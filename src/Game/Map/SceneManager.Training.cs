namespace Pellorin.Map;

// The tutorial points at buildings by keys. The first five of a kind get one each, in the order in which they are built.
public partial class SceneManager
{
    static readonly MapElement.Type[] trainingWhiteList =
    [
        MapElement.Type.plantProducer, MapElement.Type.rabbit, MapElement.Type.club, MapElement.Type.bridge,
        MapElement.Type.caravansary, MapElement.Type.harbor, MapElement.Type.tradeCenter, MapElement.Type.shop, MapElement.Type.order,
    ];

    static readonly string[] ordinals = ["first", "second", "third", "fourth", "fifth"];

    readonly HashSet<string> arrowListenerKeys = [];

    public void AddTrainingListener(Building building)
    {
        var listener = ListenerOf(building);
        listener.arrowType = TrainingFocusListener.ArrowType.World;
        if (trainingWhiteList.Contains(building.type))
            HandOutKey(building.typeString, listener);
    }

    /// <summary>For a building that the player has begun to build.</summary>
    public void AddMeAsKeyOwner(string name, Building building)
    {
        var listener = ListenerOf(building);
        listener.building = building;
        if (HandOutKey(name, listener))
            listener.arrowType = TrainingFocusListener.ArrowType.World;
    }

    /// <summary>"point_first_club" leads to "point_second_club"; after the fifth comes the empty text.</summary>
    public static string NextKey(string input)
    {
        for (var i = 0; i < ordinals.Length - 1; i++)
            if (input.Contains(ordinals[i]))
                return input.Replace(ordinals[i], ordinals[i + 1]);
        return "";
    }

    static BuildingTrainingListener ListenerOf(Building building) =>
        building.Get<BuildingTrainingListener>() ?? building.SceneObject.Add(new BuildingTrainingListener { building = building });

    bool HandOutKey(string name, TrainingFocusListener listener)
    {
        var key = $"point_first_{name}";
        while (key != "" && !arrowListenerKeys.Add(key))
            key = NextKey(key);
        if (key != "")
            listener.key.Add(key);
        return key != "";
    }
}
