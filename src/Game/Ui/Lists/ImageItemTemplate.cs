namespace Pellorin.Ui;

public sealed record ImageItem(Sprite Sprite, int Count, int volume, int ID, string imageName);

/// <summary>A picture with a number. Nothing in the game uses it.</summary>
public class ImageItemTemplate(Picture Image, TextLocalization Label) : Component
{
    ImageItem? item;

    public int ID { get; private set; }
    public string imageName { get; private set; } = "";

    /// <param name="imageItem">Null: the last one, anew.</param>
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
