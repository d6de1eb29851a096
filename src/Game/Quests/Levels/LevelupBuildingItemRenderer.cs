using System.Numerics;
using Pellorin.Buildings;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Map;
using Pellorin.Ui;

namespace Pellorin.Quests;

/// <summary>A kind of building, with a mark when the player has none yet.</summary>
public sealed class LevelupBuildingItemRenderer : BaseItemRenderer
{
    readonly SkeletonGraphic icon = new() { CatchesTouches = false };
    readonly SceneObject newBadge = new("New", Box.At(0, 0, 40, 40, Anchor.TopRight)) { Kit.Picture("badge-new") };

    public static SceneObject Build()
    {
        var row = new LevelupBuildingItemRenderer();
        return new("Building", Box.Fill()) { row, Kit.Picture("cell"), new SceneObject("Icon", Box.Fill(12)) { row.icon }, row.newBadge };
    }

    public override void SetData(object data)
    {
        var rules = data as BuildingsRules;
        icon.SceneObject.Active = rules != null;
        newBadge.Active = rules != null && _player.buildingCount.Count(rules.type) == 0;
        if (rules == null)
            return;
        var drawing = rules.type == MapElement.Type.harbor
            ? ResourceManager.GetSkeleton("octopus", ResourceManager.SkeletonType.overlay)
            : ResourceManager.GetSkeleton(rules.name, ResourceManager.SkeletonType.map);
        if (drawing == null)
        {
            Qeltlogger.LogError($"{rules.name} skeleton data not found.");
            return;
        }
        icon.Data = drawing;
        icon.Skeleton?.SetSkin("menu");
        App.Tweens.Stop(SceneObject);
        Transform.LocalScale = Vector3.Zero;
        App.Tweens.Scale(SceneObject, Vector3.One, 0.3f, Ease.OutBack, delay: 0.3f);
    }
}
