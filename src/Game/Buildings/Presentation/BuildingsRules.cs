using System.Xml.Linq;

namespace Pellorin.Buildings;

/// <summary>The presentation of one kind of thing on the map.</summary>
public class BuildingsRules
{
    public enum FloorType { none = 1, dirt, stony, bricky, calcareous, marble, gravel, bricky2, kashi }

    public required string name
    {
        get;
        init => type = MapElement.GetType(field = value);
    }

    public MapElement.Type type { get; private init; }

    /// <summary>The category of the build menu, one of <see cref="MenuTabs"/>; below 0 the kind is not in it. Of a customer: how much he has to say.</summary>
    public int menuType { get; init; }

    public bool isAnimal => menuType == MenuTabs.Animals;

    /// <summary>The tab in the category, from 0.</summary>
    public int subMenuType { get; init; } = -1;

    /// <summary>Kinds of one group belong together: the arrows of their screens lead from one to the next.</summary>
    public int tabGroup { get; init; }

    /// <summary>The order within the build menu.</summary>
    public int sortOrder { get; init; }

    /// <summary>The kind of reminder when one is built. Of a customer: his planet.</summary>
    public string? notifType { get; init; }

    public int numLevels { get; init; }

    /// <summary>Where an animal lives, which gives its progress bar the colours.</summary>
    public string habitat { get; init; } = "";

    // How it lies on the ground.
    public bool isFloor { get; init; }
    public bool isTopFloor { get; init; } // above other floors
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
    public bool floatable { get; init; } // also where no platform is
    public bool movable { get; init; }
    public bool rotatable { get; init; }
    public bool changableFloor { get; init; }

    // How it looks.
    public bool hasBody { get; init; }
    public bool hasIdleAnimation { get; init; }
    public bool animationDisabled { get; init; }
    public bool hasRemainder { get; init; } // the drawing depends on the tile
    public bool reactToCorner { get; init; } // and on the edges of the land
    public bool reactToTopCorner { get; init; }
    public bool aboveCharacterShadow { get; init; }
    public bool overrideAutoUIScale { get; init; }
    public float scaleUI { get; init; }
    public float pivotX { get; init; }
    public float pivotY { get; init; }

    public string selectSFX { get; init; } = "";
    public string collectSFX { get; init; } = "";
    public string produceSFX { get; init; } = "";

    // Where it is listed.
    public bool hasInfo { get; init; }
    public bool hasHelpInfo { get; init; }
    public bool visibleInLevelup { get; init; }
    public bool isTokenDecoration { get; init; } // paid with a token, and hidden until the player has one
    public bool showInShopListAnyway { get; init; }

    internal static BuildingsRules Read(XElement record) => new()
    {
        name = record.Text("name"),
        menuType = record.Whole("menuType"),
        subMenuType = record.Whole("subMenuType", -1),
        tabGroup = record.Whole("tabGroup"),
        sortOrder = record.Whole("sortOrder"),
        notifType = record.Text("notifType"),
        numLevels = record.Whole("numLevels"),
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
