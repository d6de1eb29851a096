namespace Pellorin.Tutorial;

/// <summary>A step of the tutorial, as defined in the game rules.</summary>
public sealed class TrainingStep
{
    public enum Types
    {
        /// <summary>An arrow points at a button or map element, and the player can use nothing else.</summary>
        focus,

        /// <summary>The mentor shows a message.</summary>
        dialog,

        /// <summary>A popup with an animation shows how to do something.</summary>
        open,

        /// <summary>The tutorial waits for an event in the game, such as a finished building.</summary>
        wait,

        /// <summary>The mentor names a task. No arrow leads the player to it, but the buildings where the player can do it glow.</summary>
        task,

        /// <summary>
        /// The tutorial waits for an action of the player. The step's key consists of the action's name and the building type.
        /// </summary>
        events,
        selectName,
        invitation,
        checkpoint,
    }

    public Types type;

    /// <summary>The unique name of the tutorial step. Its parts, separated by underscores, describe what the step waits for.</summary>
    public string key = "";

    /// <summary>The type of the building that the tutorial step is about, or null if there is none.</summary>
    /// <remarks>The type is the last part of the step's key, apart from "dialog" and numbers.</remarks>
    public MapElement.Type? building =>
        Enum.TryParse(key.Split('_').LastOrDefault(word => word is [>= 'a', ..] and not "dialog"), out MapElement.Type type) ? type : null;

    /// <summary>Whether the game saves this tutorial step, so that the player's next session continues here.</summary>
    public bool isPrimary;

    /// <summary>Whether all open screens and popups are closed before the tutorial step starts.</summary>
    public bool closeAll;

    /// <summary>Whether the player can do nothing else during a tutorial step of type "wait" or "task".</summary>
    /// <remarks>Steps of other types always prevent all other actions.</remarks>
    public bool locked = true;

    /// <summary>The delay before the tutorial step starts, in seconds.</summary>
    public float delay;

    public string tutor = "";

    /// <summary>The type of the building that is selected when the tutorial step starts, or an empty string.</summary>
    public string inBuilding = "";

    public string onFinishedSFX = "";

    /// <summary>
    /// The key of the step with which a returning player continues instead of this one. Empty if the player continues here.
    /// </summary>
    /// <remarks>The player also continues here if the other step is no longer necessary.</remarks>
    public string loadSkip = "";

    /// <summary>The highest player level for this tutorial step. Players with a higher level skip the step.</summary>
    public int maxLevel = int.MaxValue;

    /// <summary>Reads a tutorial step from the game rules. Throws an exception if a value is missing or the type is unknown.</summary>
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
