namespace Pellorin.Ui;

public sealed record ImageItem(Sprite Sprite, int Count, int volume, int ID, string imageName);

/// <summary>A component that displays an image with a number, such as an item with its amount. Nothing in the game uses it.</summary>
public class ImageItemTemplate(Picture Image, TextLocalization Label) : Component
{
    ImageItem? item;

    public int ID { get; private set; }
    public string imageName { get; private set; } = "";

    /// <summary>Displays the image and the number of an item.</summary>
    /// <param name="imageItem">The item, or null to update the display of the previous item.</param>
    public void Set(ImageItem? imageItem)
    {
        if (imageItem != null)
            (item, ID, imageName) = (imageItem, imageItem.ID, imageItem.imageName);
        ForceUpdate();
    }

    public ImageItem? GetImageItem() => item;

    public virtual void ForceUpdate()
    {
        if (item == null)
            return;
        Image.Sprite = item.Sprite;
        Label.SetText(false, Kit.Number(item.Count));
    }
}
