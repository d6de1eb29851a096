namespace Pellorin.Quests;

/// <summary>Displays a building type with its image from the city, for example in the list of buildings that a new level unlocks.</summary>
public sealed class LevelupBuildingItemRenderer : BaseItemRenderer
{
    /// <summary>The height of the text with the name of an unlocked building type or product, in design units.</summary>
    /// <remarks>The text has space for two lines.</remarks>
    internal const float NameHeight = 42;

    readonly SkeletonGraphic icon = new() { CatchesTouches = false };

    public BuildingsRules? dataInfo { get; private set; }

    public TextLocalization? name { get; init; }

    /// <summary>The mark for a building type of which the player has no building yet.</summary>
    public SceneObject? newBadge { get; init; }

    /// <summary>
    /// Creates the view of a building type for a list, with its name and a mark for types that the player does not have yet.
    /// </summary>
    public static SceneObject Build()
    {
        var row = new LevelupBuildingItemRenderer
        {
            name = new(), newBadge = new("New", Box.At(46, 0, 40, 40, Anchor.Top)) { Kit.Picture("badge-new") },
        };
        var view = Show(row);
        // The images have empty margins, so they may be larger than the space for them.
        (row.icon.SceneObject.Box.Size, row.icon.SceneObject.Box.AnchoredPosition) = (new(28, 24 - NameHeight), new(0, NameHeight / 2));
        view.Add(row.newBadge);
        view.Add(Name(row.name));
        view.Add(new LevelupBuildingItemTooltipTrigger());
        return view;
    }

    /// <summary>Creates the text with the name of an unlocked building type or product, which appears below the image.</summary>
    internal static SceneObject Name(TextLocalization name) => new("Name", Box.Bottom(NameHeight))
    {
        new Label { FontSize = 18, SmallestSize = 12, IsBold = true, Wraps = true, Color = Kit.Ink }, name,
    };

    /// <summary>Creates a view with only the image of a building type, without its name.</summary>
    /// <remarks>The view ignores touches, so that the row below it receives them.</remarks>
    public static SceneObject Build(LevelupBuildingItemRenderer row)
    {
        var view = Show(row);
        view.Add(new CanvasGroup { CatchesTouches = false });
        return view;
    }

    static SceneObject Show(LevelupBuildingItemRenderer row) =>
        new("Building", Box.Fill(10)) { row, new SceneObject("Icon", Box.Fill()) { row.icon } };

    public override void SetData(object? data)
    {
        dataInfo = data as BuildingsRules;
        icon.SceneObject.Active = dataInfo != null;
        if (dataInfo == null)
            return;
        name?.SetText(true, dataInfo.name);
        var (drawing, sheet) = dataInfo.type == MapElement.Type.harbor
            ? ("octopus", ResourceManager.SkeletonType.overlay)
            : (dataInfo.name, ResourceManager.SkeletonType.world);
        if (ResourceManager.GetSkeleton(drawing, sheet) is not { } skeleton)
        {
            Qeltlogger.LogError(dataInfo.name + " skeleton data not found.");
            return;
        }
        // The image grows from size 0. Without this preparation, its first tiny version would be enlarged and look blurred until it is
        // drawn again.
        ResourceManager.PrepareSkeletons([drawing], sheet, App.Painter.Atlas.Scale / 2).LogFailure(this);
        icon.Data = skeleton;
        icon.Skeleton!.SetSkin("menu");
        icon.State!.Set(0, "idle", loop: true);
        newBadge?.Active = _player.buildingCount.Count(dataInfo.type) == 0;
        App.Tweens.Stop(SceneObject);
        Transform.LocalScale = new(0, 0, 1);
        App.Tweens.Scale(SceneObject, Vector3.One, 0.3f, Ease.OutBack, 0.3f);
    }
}
