namespace Pellorin.Ui;

/// <summary>Helper methods and objects that all parts of the user interface share.</summary>
public static partial class GUIUtils
{
    public enum Colors { avalaibledBlue, avalaibledBlack, availabledWhite, availabledGreen, unavailbledRed, unavailbledOrange, redAlert }

    static readonly Color[] colorValues =
    [
        Color.Parse("#323c5a"), Color.Parse("#000000"), Color.Parse("#ffffff"), Color.Parse("#09be00"),
        Color.Parse("#ff0000"), Color.Parse("#ff2e00"), Color.Parse("#ff6464"),
    ];

    static readonly Color[] coopTribeListColors =
        [Color.Parse("#ffb739"), Color.Parse("#fa6121"), Color.Parse("#878787"), Color.Parse("#466289"), Color.Parse("#a0aec2")];

    public static ButtonInteractionSetter buttonInteractionSetter { get; } = new();

    /// <summary>
    /// The icon of the product that the player drags over fields, animals and other factories without a production queue. Null until the
    /// city's scene is loaded.
    /// </summary>
    public static SingleProductDraggable? singleDraggable => Draggable<SingleProductDraggable>.Get("ProductDraggable");

    /// <summary>
    /// The icon of the product that the player drags into the production queue of a factory. Null until the city's scene is loaded.
    /// </summary>
    public static QueueProductDraggable? queueDraggable => Draggable<QueueProductDraggable>.Get("QueueProductDraggable");

    /// <summary>Returns a layout box that fills its canvas, and is mirrored if the player's language is read from right to left.</summary>
    public static Box FullScreen()
    {
        var box = Box.Fill();
        box.RightToLeft = Localization.instance?.isRTL;
        return box;
    }

    public static Color GetColor(Colors color) => colorValues[(int)color];

    /// <summary>
    /// Returns the color that identifies a tribe (a group of players) in a ship race between tribes, by the tribe's index in the race.
    /// </summary>
    public static Color GetCoopTribeListColor(int index)
    {
        if (index >= 0 && index < coopTribeListColors.Length)
            return coopTribeListColors[index];
        Qeltlogger.LogError("Color index is out of range.");
        return Color.White;
    }

    /// <summary>Whether the player's warehouse is too full to receive the given number of additional items.</summary>
    public static bool IsStorageOverFlow(int currentValue) =>
        Player.instance!.storage.sum + (long)currentValue > Player.instance.storageMaxCapacity;

    public static void ShowStorageOverFlowAlert()
    {
        LogManager.Alert("warehouse_full");
        Player.instance!.FireAchieveHappen(false);
    }

    /// <summary>Creates the only draggable product icon of the given class on first use, and caches it.</summary>
    static class Draggable<T> where T : BaseProductDraggable
    {
        static T? made;

        static Draggable() => Scenes.Replaced += () => made = null;

        public static T? Get(string template)
        {
            if (made.Alive() is { } alive)
                return alive;
            if (canvas is not { } parent || ResourceManager.InstantiatePrefab(template, ResourceManager.PrefabType.others) is not { } icon)
                return null;
            parent.SceneObject.Add(icon);
            return made = icon.Get<T>();
        }
    }
}
