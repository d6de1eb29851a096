namespace Pellorin.Tutorial;

/// <summary>One step of the tutorial, as the rules describe it.</summary>
public sealed class TrainingStep
{
    public enum Types
    {
        /// <summary>Points at a thing, and locks all others.</summary>
        focus,

        /// <summary>The mentor says something.</summary>
        dialog,

        /// <summary>Shows how something is done.</summary>
        open,

        /// <summary>For something to happen in the game.</summary>
        wait,

        /// <summary>The player does it by himself.</summary>
        task,

        /// <summary>For an action of the player.</summary>
        events,
        selectName,
        invitation,
        checkpoint,
    }

    public Types type;

    /// <summary>Unique. Parts of it say what the step waits for.</summary>
    public string key = "";

    /// <summary>The kind of building that it is about: its key names it last, but for "dialog" or a number.</summary>
    public MapElement.Type? building =>
        Enum.TryParse(key.Split('_').LastOrDefault(word => word is [>= 'a', ..] and not "dialog"), out MapElement.Type type) ? type : null;

    /// <summary>The player comes back to this step when he plays again.</summary>
    public bool isPrimary;

    /// <summary>Closes all screens and popups first.</summary>
    public bool closeAll;

    /// <summary>A wait or a task leaves the player no other choice.</summary>
    public bool locked = true;

    /// <summary>In seconds.</summary>
    public float delay;

    public string tutor = "";

    /// <summary>The kind of building that opens itself for this step.</summary>
    public string inBuilding = "";

    public string onFinishedSFX = "";

    /// <summary>Who would come back to this step comes to that one.</summary>
    public string loadSkip = "";

    /// <summary>Players of higher levels do not need it.</summary>
    public int maxLevel = int.MaxValue;

    /// <summary>A missing value and an unknown type are errors.</summary>
    internal static TrainingStep Read(OrderedDictionary<string, Variant> map) => new()
    {
        type = Enum.Parse<Types>(map["type"].AsString),
        key = map["key"].AsString,
        isPrimary = map["isPrimary"].AsBool,
        closeAll = map["closeAll"].AsBool,
        locked = map["locked"].AsBool,
        delay = map["delay"].AsFloat,
        tutor = map["tutor"].AsString,
        inBuilding = map["inBuilding"].AsString,
        loadSkip = map["loadSkip"].AsString,
        maxLevel = map["maxLevel"].AsInt is > 0 and var level ? level : int.MaxValue,
        onFinishedSFX = map["onFinishedSFX"].AsString,
    };
}
