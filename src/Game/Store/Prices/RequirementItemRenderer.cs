namespace Pellorin.Store;

/// <summary>An item of a cost list: its picture and how many the player has of those that are needed.</summary>
public sealed class RequirementItemRenderer : BaseItemRenderer
{
    /// <summary>A cell in its grid.</summary>
    public const float Width = 124, Height = 136;

    /// <summary>A count that is a multiple of it says how many there will be, not how many are needed: it shows alone.</summary>
    public const int Promise = 272727;

    readonly Picture icon = new() { PreservesAspect = true };
    readonly Label currentText = Kit.Caption(26);

    /// <summary>Of what the player has; white where none is given.</summary>
    public Color? availableColor { get; init; }

    public Requirement? requirement { get; private set; }

    public static SceneObject Build()
    {
        var row = new RequirementItemRenderer();
        return new("Requirement", Box.Fill())
        {
            row,
            new RequirementItemTooltipTrigger(),
            Kit.Picture("cell"),
            new SceneObject("Icon", Box.Fill(new(16, 12, 16, 40))) { row.icon },
            new SceneObject("Count", Box.Bottom(42)) { row.currentText },
        };
    }

    /// <summary>The rows of such a list, side by side and in the middle. Three just fit into a customer's wish.</summary>
    public static Grid CreateGrid() => new(Width, Height) { Spacing = new(12), Align = Anchor.Top };

    public override void SetData(object data)
    {
        requirement = (Requirement)data;
        var product = requirement.product;
        icon.Sprite = Kit.Sprite(product.name);
        var isPromise = requirement.count % Promise == 0;
        currentText.Text = isPromise ? Kit.Number(requirement.count / Promise)
            : product.isProduct || product.isRandomItem ? $"{Kit.Number(Shown(product.numAvailables))} / {Kit.Number(Shown(requirement.count))}"
            : Kit.Number(requirement.count);
        currentText.Color = isPromise || requirement.enough
            ? availableColor ?? GUIUtils.GetColor(GUIUtils.Colors.availabledWhite)
            : GUIUtils.GetColor(GUIUtils.Colors.unavailbledOrange);

        int Shown(int count) => count * _player.GetResourceMultiplier(requirement);
    }
}
