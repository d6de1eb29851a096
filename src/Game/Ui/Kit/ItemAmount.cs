namespace Pellorin.Ui;

/// <summary>Shows an item and how many of it there are, or are missing.</summary>
public sealed class ItemAmount : Widget
{
    internal Picture picture { get; } = new() { PreservesAspect = true };
    internal TextLocalization amount { get; } = new();

    /// <param name="item">A kind's name, such as "carrot".</param>
    /// <param name="count">What there is.</param>
    public void Set(string item, int count) => Set(item, Kit.Number(count), GUIUtils.Colors.availabledWhite);

    /// <summary>"3/5", in the colour that tells whether it is enough.</summary>
    public void Set(string item, int have, int need) =>
        Set(item, $"{Kit.Number(have)}/{Kit.Number(need)}", have >= need ? GUIUtils.Colors.availabledWhite : GUIUtils.Colors.unavailbledOrange);

    /// <summary>What the player has of it, and needs.</summary>
    public void Set(Requirement requirement) => Set(requirement.name, requirement.product.numAvailables, requirement.count);

    public void Set(string item, string text, GUIUtils.Colors color)
    {
        picture.Sprite = Kit.Sprite(item);
        amount.SetText(false, text);
        amount.Get<Label>()!.Color = GUIUtils.GetColor(color);
    }
}
