namespace Pellorin.Quests;

/// <summary>A kind of building, as it stands in the city.</summary>
public sealed class LevelupBuildingItemRenderer : BaseItemRenderer
{
    readonly SkeletonGraphic icon = new() { CatchesTouches = false };

    public BuildingsRules? dataInfo { get; private set; }

    /// <summary>Says that the player has none of it yet.</summary>
    public SceneObject? newBadge { get; init; }

    /// <summary>With a mark on what is new to the player.</summary>
    public static SceneObject Build()
    {
        var view = Build(new() { newBadge = new("New", Box.At(0, 0, 40, 40, Anchor.TopRight)) { Kit.Picture("badge-new") } });
        view.Add(new LevelupBuildingItemTooltipTrigger());
        return view;
    }

    public static SceneObject Build(LevelupBuildingItemRenderer row)
    {
        var view = new SceneObject("Building", Box.Fill(10)) { row, new SceneObject("Icon", Box.Fill()) { row.icon } };
        if (row.newBadge != null)
            view.Add(row.newBadge);
        return view;
    }

    public override void SetData(object? data)
    {
        dataInfo = data as BuildingsRules;
        icon.SceneObject.Active = dataInfo != null;
        if (dataInfo == null)
            return;
        var skeleton = dataInfo.type == MapElement.Type.harbor
            ? ResourceManager.GetSkeleton("octopus", ResourceManager.SkeletonType.overlay)
            : ResourceManager.GetSkeleton(dataInfo.name, ResourceManager.SkeletonType.world);
        if (skeleton == null)
        {
            Qeltlogger.LogError(dataInfo.name + " skeleton data not found.");
            return;
        }
        icon.Data = skeleton;
        icon.Skeleton!.SetSkin("menu");
        icon.State!.Set(0, "idle", loop: true);
        newBadge?.Active = _player.buildingCount.Count(dataInfo.type) == 0;
        App.Tweens.Stop(SceneObject);
        Transform.LocalScale = new(0, 0, 1);
        App.Tweens.Scale(SceneObject, Vector3.One, 0.3f, Ease.OutBack, 0.3f);
    }
}
