namespace Pellorin.Map;

// The tutorial refers to buildings by keys such as "point_first_club". Each type has five keys, which its buildings get in the order in
// which they are built. A new building whose type is in trainingWhiteList gets two keys: one when the player starts to place it, and one
// when its construction starts.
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

    /// <summary>Gives a new building a key by which the tutorial can point at the building.</summary>
    /// <remarks>Called when the construction of the building has just started.</remarks>
    /// <param name="name">The name of the building's type, which becomes part of the key.</param>
    public void AddMeAsKeyOwner(string name, Building building)
    {
        var listener = ListenerOf(building);
        listener.building = building;
        if (AssignKey(name, listener))
            listener.arrowType = TrainingFocusListener.ArrowType.World;
    }

    /// <summary>Returns the tutorial key that follows the given one, or an empty string after the fifth key.</summary>
    /// <remarks>For example, "point_second_club" follows "point_first_club".</remarks>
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
