namespace Pellorin.Map;

// The tutorial refers to buildings by keys such as "point_first_club". Up to five buildings of a type get a key, in the order in which they
// are built.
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
            AssignKey(building.typeString, listener);
    }

    /// <summary>
    /// Gives a building whose construction has just started its tutorial key, so that the tutorial can point at the building.
    /// </summary>
    public void AddMeAsKeyOwner(string name, Building building)
    {
        var listener = ListenerOf(building);
        listener.building = building;
        if (AssignKey(name, listener))
            listener.arrowType = TrainingFocusListener.ArrowType.World;
    }

    /// <summary>
    /// Returns the tutorial key that follows the given one, for example "point_second_club" after "point_first_club". Returns an empty
    /// string after the fifth key.
    /// </summary>
    public static string NextKey(string input)
    {
        for (var i = 0; i < ordinals.Length - 1; i++)
            if (input.Contains(ordinals[i]))
                return input.Replace(ordinals[i], ordinals[i + 1]);
        return "";
    }

    static BuildingTrainingListener ListenerOf(Building building) =>
        building.Get<BuildingTrainingListener>() ?? building.SceneObject.Add(new BuildingTrainingListener { building = building });

    bool AssignKey(string name, TrainingFocusListener listener)
    {
        var key = $"point_first_{name}";
        while (key != "" && !arrowListenerKeys.Add(key))
            key = NextKey(key);
        if (key != "")
            listener.key.Add(key);
        return key != "";
    }
}
