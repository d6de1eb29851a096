namespace Pellorin.Quests;

/// <summary>A kind of building, as it stands in the city.</summary>
public sealed class LevelupBuildingItemRenderer : BaseItemRenderer
{
    /// <summary>For two lines.</summary>
    internal const float NameHeight = 42;

    readonly SkeletonGraphic icon = new() { CatchesTouches = false };

    public BuildingsRules? dataInfo { get; private set; }

    public TextLocalization? name { get; init; }

    /// <summary>Says that the player has none of it yet.</summary>
    public SceneObject? newBadge { get; init; }

    /// <summary>With its name, and a mark on what is new to the player.</summary>
    public static SceneObject Build()
    {
        var row = new LevelupBuildingItemRenderer
        {
            name = new(), newBadge = new("New", Box.At(46, 0, 40, 40, Anchor.Top)) { Kit.Picture("badge-new") },
        };
        var view = Show(row);
        // drawings have some air around them
        (row.icon.SceneObject.Box.Size, row.icon.SceneObject.Box.AnchoredPosition) = (new(28, 24 - NameHeight), new(0, NameHeight / 2));
        view.Add(row.newBadge);
        view.Add(Name(row.name));
        view.Add(new LevelupBuildingItemTooltipTrigger());
        return view;
    }

    /// <summary>What a new thing is called, below its picture.</summary>
    internal static SceneObject Name(TextLocalization name) => new("Name", Box.Bottom(NameHeight))
    {
        new Label { FontSize = 18, SmallestSize = 12, IsBold = true, Wraps = true, Color = Kit.Ink }, name,
    };

    /// <summary>Its picture alone. What it lies on takes the presses.</summary>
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
        // it grows from nothing, and one would see the few pixels of its beginning in large until they are drawn anew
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
