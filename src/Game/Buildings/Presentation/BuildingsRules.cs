using System.Xml.Linq;

namespace Pellorin.Buildings;

/// <summary>The presentation of one type of map element: its position in the build menu, its appearance and its sounds.</summary>
public class BuildingsRules
{
    public enum FloorType { none = 1, dirt, stony, bricky, calcareous, marble, gravel, bricky2, kashi }

    public required string name
    {
        get;
        init => type = MapElement.GetType(field = value);
    }

    public MapElement.Type type { get; private init; }

    /// <summary>
    /// The number of this building type's category in the build menu, or a negative number if the menu does not list the type.
    /// </summary>
    /// <remarks>
    /// The categories are in <see cref="MenuTabs"/>. For a customer, this is the number of messages that the customer can say.
    /// </remarks>
    public int menuType { get; init; }

    public bool isAnimal => menuType == MenuTabs.Animals;

    /// <summary>The number of the tab within the category of the build menu, from 0, or -1 if the category has no tabs.</summary>
    public int subMenuType { get; init; } = -1;

    /// <summary>
    /// The number of the group whose buildings the player can visit one after the other, with the arrows on a building's screen.
    /// </summary>
    public int tabGroup { get; init; }

    /// <summary>The position in the build menu among building types that the same player level unlocks.</summary>
    public int sortOrder { get; init; }

    /// <summary>The type of notification that reminds the player that a building of this type is finished.</summary>
    /// <remarks>For a customer, this is the name of the planet's image.</remarks>
    public string? notifType { get; init; }

    public int numLevels { get; init; }

    /// <summary>The habitat of an animal, such as "desert", which determines the colors of the animal's progress bar.</summary>
    public string habitat { get; init; } = "";

    // How the map element can be placed on the ground.
    public bool isFloor { get; init; }
    public bool isTopFloor { get; init; } // This floor is drawn above other floors.
    public string fTypes
    {
        get;
        init
        {
            field = value;
            floorTypes = value == "" ? [] : [.. value.Split(',').Select(int.Parse)];
        }
    } = "";
    public int[] floorTypes { get; private init; } = [];
    public bool hasFloor => floorTypes is not [(int)FloorType.none];
    public bool floatable { get; init; } // The building can also be placed where there is no land.
    public bool movable { get; init; }
    public bool rotatable { get; init; }
    public bool changableFloor { get; init; }

    // How the map element looks.
    public bool hasBody { get; init; }
    public bool hasIdleAnimation { get; init; }
    public bool animationDisabled { get; init; }
    public bool hasRemainder { get; init; } // The skin depends on the position within a square of 4 x 4 tiles.
    public bool reactToCorner { get; init; } // The skin depends on the adjacent edges of the land.
    public bool reactToTopCorner { get; init; }
    public bool aboveCharacterShadow { get; init; } // The drawing covers the shadows of creatures that walk over it.
    public bool overrideAutoUIScale { get; init; }
    public float scaleUI { get; init; }
    public float pivotX { get; init; }
    public float pivotY { get; init; }

    public string selectSFX { get; init; } = "";
    public string collectSFX { get; init; } = "";
    public string produceSFX { get; init; } = "";

    // Where the game lists this type of map element.
    public bool hasInfo { get; init; }
    public bool hasHelpInfo { get; init; }
    public bool visibleInLevelup { get; init; }
    public bool isTokenDecoration { get; init; } // The decoration costs a token.
    public bool showInShopListAnyway { get; init; } // The build menu lists the decoration even before the player has a token for it.

    internal static BuildingsRules Read(XElement record) => new()
    {
        name = record.Text("name"),
        menuType = record.Integer("menuType"),
        subMenuType = record.Integer("subMenuType", -1),
        tabGroup = record.Integer("tabGroup"),
        sortOrder = record.Integer("sortOrder"),
        notifType = record.Text("notifType"),
        numLevels = record.Integer("numLevels"),
        habitat = record.Text("habitat"),
        isFloor = record.Flag("isFloor"),
        isTopFloor = record.Flag("isTopFloor"),
        fTypes = record.Text("floorTypes"),
        floatable = record.Flag("floatable"),
        movable = record.Flag("movable"),
        rotatable = record.Flag("rotatable"),
        changableFloor = record.Flag("changableFloor"),
        hasBody = record.Flag("body"),
        hasIdleAnimation = record.Flag("hasIdle"),
        animationDisabled = record.Flag("animationDisabled"),
        hasRemainder = record.Flag("hasRemainder"),
        reactToCorner = record.Flag("reactToCorner"),
        reactToTopCorner = record.Flag("reactToTopCorner"),
        aboveCharacterShadow = record.Flag("aboveCharacterShadow"),
        overrideAutoUIScale = record.Flag("overrideAutoUIScale"),
        scaleUI = record.Number("scaleUI"),
        pivotX = record.Number("pivotX"),
        pivotY = record.Number("pivotY"),
        selectSFX = record.Text("selectSFX"),
        collectSFX = record.Text("collectSFX"),
        produceSFX = record.Text("produceSFX"),
        hasInfo = record.Flag("hasInfo"),
        hasHelpInfo = record.Flag("hasHelpInfo"),
        visibleInLevelup = record.Flag("visibleInLevelup"),
        isTokenDecoration = record.Flag("isTokenDecoration"),
        showInShopListAnyway = record.Flag("showInShopListAnyway"),
    };
}
