namespace Pellorin.Ui;

/// <summary>Displays the icon of an item with its amount, or with the available and the required amount, such as "3/5".</summary>
public sealed class ItemAmount : Widget
{
    internal Picture picture { get; } = new() { PreservesAspect = true };
    internal TextLocalization amount { get; } = new();

    /// <summary>Displays the icon of an item type with an amount.</summary>
    /// <param name="item">The name of the item type, such as "carrot".</param>
    public void Set(string item, int count) => Set(item, Kit.Number(count), GUIUtils.Colors.availabledWhite);

    /// <summary>Displays the icon of an item type with the available and the required amount, such as "3/5".</summary>
    /// <remarks>The text is orange if too few items are available.</remarks>
    public void Set(string item, int have, int need) =>
        Set(item, $"{Kit.Number(have)}/{Kit.Number(need)}",
            have >= need ? GUIUtils.Colors.availabledWhite : GUIUtils.Colors.unavailbledOrange);

    /// <summary>Displays a required item with the amount that the player has and the amount that the player needs.</summary>
    public void Set(Requirement requirement) => Set(requirement.name, requirement.product.numAvailables, requirement.count);

    public void Set(string item, string text, GUIUtils.Colors color)
    {
        picture.Sprite = Kit.Sprite(item);
        amount.SetText(false, text);
        amount.Get<Label>()!.Color = GUIUtils.GetColor(color);
    }
}
