namespace Pellorin.Store;

/// <summary>Shows an item that the player must pay: its image, the amount that the player has, and the amount that is needed.</summary>
/// <remarks>For money and gems, shows only the needed amount.</remarks>
public sealed class RequirementItemRenderer : BaseItemRenderer
{
    /// <summary>The width of an item in the list of items that the player must pay, in design units.</summary>
    public const float Width = 124;

    /// <summary>The height of an item in the list of items that the player must pay, in design units.</summary>
    public const float Height = 136;

    /// <summary>Marks an amount that the player will receive, not pay. Such an amount is multiplied by this number.</summary>
    /// <remarks>A marked amount is shown without the factor, and without the amount that the player has.</remarks>
    public const int ReceivedAmountMarker = 272727;

    readonly Picture frame = new(), icon = new() { PreservesAspect = true };
    readonly Label currentText = Kit.Caption(26);

    /// <summary>The color of the text if the player has enough of the item. Null for white.</summary>
    public Color? availableColor { get; init; }

    public Requirement? requirement { get; private set; }

    public static SceneObject Build() => Build(availableColor: null);

    /// <summary>Builds a row whose text has the given color if the player has enough of the item.</summary>
    public static SceneObject Build(Color? availableColor)
    {
        var row = new RequirementItemRenderer { availableColor = availableColor };
        return new("Requirement", Box.Fill())
        {
            row,
            new RequirementItemTooltipTrigger(),
            row.frame,
            new SceneObject("Icon", Box.Fill(new(16, 12, 16, 40))) { row.icon },
            new SceneObject("Count", Box.Bottom(42)) { row.currentText },
        };
    }

    /// <summary>Builds a low row with the amount beside the image, for a dark background.</summary>
    public static SceneObject BuildLow()
    {
        var row = new RequirementItemRenderer();
        row.currentText.FontSize = 22;
        return new("Requirement", Box.Fill())
        {
            row,
            new RequirementItemTooltipTrigger(),
            new Row { Spacing = 4, Align = Anchor.Center },
            new SceneObject("Icon", new Box(34, 34)) { row.icon },
            new SceneObject("Count", new Box(null, 34)) { row.currentText },
        };
    }

    /// <summary>Creates the centered grid that arranges the items of a price.</summary>
    /// <remarks>Three items just fit into the order of a customer.</remarks>
    public static Grid CreateGrid() => new(Width, Height) { Spacing = new(12), Align = Anchor.Top };

    public override void SetData(object data)
    {
        requirement = (Requirement)data;
        var product = requirement.product;
        icon.Sprite = Kit.Sprite(product.name);
        var isPromise = requirement.count % ReceivedAmountMarker == 0;
        // The golden card distinguishes what an animal gives from the food that it eats.
        frame.Sprite = Kit.Sprite(isPromise ? "card-golden" : "cell");
        currentText.Text = isPromise ? Kit.Number(requirement.count / ReceivedAmountMarker)
            : product.isProduct || product.isRandomItem
                ? $"{Kit.Number(Shown(product.numAvailables))} / {Kit.Number(Shown(requirement.count))}"
            : Kit.Number(requirement.count);
        currentText.Color = isPromise || requirement.enough
            ? availableColor ?? GUIUtils.GetColor(GUIUtils.Colors.availabledWhite)
            : GUIUtils.GetColor(GUIUtils.Colors.unavailbledOrange);

        int Shown(int count) => count * _player.GetResourceMultiplier(requirement);
    }
}
