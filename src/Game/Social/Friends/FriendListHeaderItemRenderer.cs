/*
 * Shows one FriendMeasure as a column header and keeps its selection and sort direction up to
 * date. StateChanged records whether the column is selected, and OnPointerClick derives the new
 * direction from that. FriendListGroupHeader reads the direction from the same FriendMeasure
 * object when its list reports a change.
 */
namespace Pellorin.Social;

/// <summary>A column header of the list of friends. An arrow shows the sort order if the list is sorted by this column.</summary>
public sealed class FriendListHeaderItemRenderer : BaseItemRenderer
{
    static readonly Dictionary<FriendMeasure.Category, string> icons = new()
    {
        [FriendMeasure.Category.xp] = "xp", [FriendMeasure.Category.givers] = "gift",
        [FriendMeasure.Category.order] = "order-balloon-green",
    };

    readonly TextLocalization categoryText = new();
    readonly Picture categoryImage = new() { PreservesAspect = true };
    readonly SceneObject sortImage = new("Order", new Box(26, 26), active: false) { Kit.Picture("upgrade") };
    FriendMeasure? measure;

    public static SceneObject Build()
    {
        var head = new FriendListHeaderItemRenderer();
        return new("Head", Box.Fill())
        {
            head,
            Kit.Picture("tab"),
            new Row { Padding = new(14, 4, 14, 8), Spacing = 8, Align = Anchor.Left },
            new SceneObject("Icon", new Box(36, 36)) { head.categoryImage },
            new SceneObject("Name", Box.Fill()) { Kit.Line(head.categoryText, 20, 40) },
            head.sortImage,
        };
    }

    public override void SetData(object data)
    {
        measure = (FriendMeasure)data;
        categoryText.SetText(true, "friends_cate_" + measure.category);
        categoryImage.Sprite = Kit.Sprite(icons[measure.category]);
        ShowOrder();
    }

    /// <summary>
    /// If a press cleared the selection, OnPointerClick would take the column for a new one and set
    /// ascend to true again, so a second click could not reverse the order. The measure is null
    /// until SetData has run.
    /// </summary>
    public override void StateChanged(States newState, States oldState)
    {
        if (newState != States.down) // Pressing the header must not change the selection before the pointer is released.
            measure?.selected = newState == States.selected;
        ShowOrder();
        base.StateChanged(newState, oldState);
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        // An unselected column gets true, whatever its last direction; a selected one goes from
        // true to false and back. This comes before the base call, so that the click is handled
        // with the new direction.
        measure!.ascend = !(measure.selected && measure.ascend);
        ShowOrder();
        base.OnPointerClick(pointer);
    }

    void ShowOrder()
    {
        sortImage.Active = measure?.selected == true;
        // A vertical scale of -1 turns the arrow upside down while the highest value comes first.
        sortImage.Transform.LocalScale = new(1, measure?.ascend == true ? -1 : 1, 1);
    }
}
