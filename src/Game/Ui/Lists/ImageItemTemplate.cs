namespace Pellorin.Ui;

public sealed record ImageItem(Sprite Sprite, int Count, int volume, int ID, string imageName);

/// <summary>An image with a number.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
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
