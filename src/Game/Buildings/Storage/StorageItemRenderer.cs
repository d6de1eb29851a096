/*
 * Builds one cell of the warehouse's list and fills it with an item's picture and amount.
 * StorageScreen hands Build to its scrolling list, and SetData then supplies the Requirement to
 * show.
 */
namespace Pellorin.Buildings;

/// <summary>An item in the list of the warehouse's contents, with its amount.</summary>
public sealed class StorageItemRenderer : BaseItemRenderer
{
    /// <summary>
    /// StorageScreen also uses this as the cell size of its grid, so both change together.
    /// </summary>
    public const float Size = 138;

    const int HoursOfDay = 24;

    /// <summary>A boost that lasts more hours than this is shown as permanent. The boost doubles what caravans bring back.</summary>
    const int LongestBoost = 100_000;

    readonly Picture icon = new() { PreservesAspect = true };
    readonly TextLocalization countText = new();

    /// <summary>
    /// Null until the first call of SetData.
    /// </summary>
    public Requirement? _data { get; private set; }

    public static SceneObject Build()
    {
        var row = new StorageItemRenderer();
        return new("Item", new Box(Size, Size))
        {
            row,
            new StorageItemTooltipTrigger(),
            Kit.Picture("cell"),
            new SceneObject("Icon", Box.Fill(new(18, 10, 18, 40))) { row.icon },
            new SceneObject("Count", Box.Bottom(44)) { Kit.Caption(26), row.countText },
        };
    }

    public override void SetData(object data)
    {
        _data = (Requirement)data;
        var (product, count) = (_data.product, _data.count);
        icon.Sprite = Kit.Sprite(product.name);
        // Only amounts of goods are multiplied; boosts are shown as time. Whole days are counted
        // and the remainder is dropped: 24 hours stay "24" hours, while 50 hours become 2 days.
        if (product.type != Resource.Type.caravansaryBoostHours)
            countText.SetText(false, Kit.Number(count * _player.GetResourceMultiplier(product.type)));
        else if (count > LongestBoost)
            countText.SetText(true, "caravansary_perma_boost_purchase_confirm_popup_text");
        else if (count > HoursOfDay)
            countText.SetText(true, "time_format_day", Kit.Number(count / HoursOfDay));
        else
            countText.SetText(true, "time_format_hour", Kit.Number(count));
    }
}
