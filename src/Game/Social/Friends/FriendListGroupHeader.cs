namespace Pellorin.Social;

/// <summary>The column headers of the list of friends, with which the player sorts the list.</summary>
/// <remarks>A click on a header puts the highest value first, and the next click the lowest.</remarks>
public sealed class FriendListGroupHeader : DravelObject
{
    readonly ListUI listUI = new(FriendListHeaderItemRenderer.Build);

    public event Action<(FriendMeasure.Category category, bool ascend)>? ChangeMeasure;

    public static SceneObject Build(FriendListGroupHeader header) => new("Heads", Box.Top(60))
    {
        header, new Grid(200, 56) { FillsLines = true, Spacing = new(10) }, header.listUI,
    };

    protected override Task OnCreated()
    {
        listUI.data = [.. Enum.GetValues<FriendMeasure.Category>()
            .Select(category => new FriendMeasure(category, ascend: false, selected: false))];
        listUI.Change += (_, args) =>
        {
            var measure = (FriendMeasure)args.selectedItem!;
            ChangeMeasure.Raise(handler => handler((measure.category, measure.ascend)));
        };
        return base.OnCreated();
    }
}
