namespace Pellorin.Ui;

/// <summary>What the user interface shares.</summary>
public static partial class GUIUtils
{
    public enum Colors { avalaibledBlue, avalaibledBlack, availabledWhite, availabledGreen, unavailbledRed, unavailbledOrange, redAlert }

    static readonly Color[] colourValues =
    [
        Color.Parse("#323c5a"), Color.Parse("#000000"), Color.Parse("#ffffff"), Color.Parse("#09be00"),
        Color.Parse("#ff0000"), Color.Parse("#ff2e00"), Color.Parse("#ff6464"),
    ];

    static readonly Color[] coopTribeListColors =
        [Color.Parse("#ffb739"), Color.Parse("#fa6121"), Color.Parse("#878787"), Color.Parse("#466289"), Color.Parse("#a0aec2")];

    public static ButtonInteractionSetter buttonInteractionSetter { get; } = new();

    /// <summary>Absent until the city's scene is there.</summary>
    public static SingleProductDraggable? singleDraggable => Draggable<SingleProductDraggable>.Get("ProductDraggable");

    /// <inheritdoc cref="singleDraggable"/>
    public static QueueProductDraggable? queueDraggable => Draggable<QueueProductDraggable>.Get("QueueProductDraggable");

    /// <summary>The box of a canvas, which is read as the player's language is.</summary>
    public static Box FullScreen()
    {
        var box = Box.Fill();
        box.RightToLeft = Localization.instance?.isRTL;
        return box;
    }

    public static Color GetColor(Colors color) => colourValues[(int)color];

    /// <summary>The colours of the tribes in a race, by their place.</summary>
    public static Color GetCoopTribeListColor(int index)
    {
        if (index >= 0 && index < coopTribeListColors.Length)
            return coopTribeListColors[index];
        Qeltlogger.LogError("Color index is out of range.");
        return Color.White;
    }

    /// <summary>Whether so many more items are too many for the warehouse.</summary>
    public static bool IsStorageOverFlow(int currentValue) =>
        Player.instance!.storage.sum + (long)currentValue > Player.instance.storageMaxCapacity;

    public static void ShowStorageOverFlowAlert()
    {
        LogManager.Alert("warehouse_full");
        Player.instance!.FireAchieveHappen(false);
    }

    /// <summary>The one icon of its kind that can be dragged.</summary>
    static class Draggable<T> where T : BaseProductDraggable
    {
        static T? made;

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
