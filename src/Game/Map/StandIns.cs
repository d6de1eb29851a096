using Pellorin.Buildings;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Ui;

namespace Pellorin.Map;

/// <summary>Shows kinds of things that nobody has drawn yet, as blocks of their size in the colour of their family, with their names.</summary>
static class StandIns
{
    /// <summary>Makes up for all kinds without a drawing. The rules tell how large they are.</summary>
    public static void Add(AssetsData assets) => ResourceManager.AddSkeletons(ResourceManager.SkeletonType.map,
        assets.buildings.Select(rules => (rules.name, Draw(rules, new Building { type = rules.type, typeString = rules.name }.size))));

    /// <summary>Names what is only a block.</summary>
    public static void Label(MapElement element, FixedSkeletonAnimation skeleton)
    {
        if (skeleton.Data is { IsStandIn: true, Max.Y: var top })
            element.SceneObject.Add(new SceneObject("Name", new() { LocalPosition = WorldView.Up * (top / WorldView.DrawingUnits) })
            {
                new TextRenderer { Text = { Text = Localization.instance?.GetString(element.typeString) ?? element.typeString, FontSize = 20 }, Layer = SortingLayer.MapUI },
            });
    }

    static string Draw(BuildingsRules rules, IntVector2 size)
    {
        var colour = SceneManager.GetBuildingFamily((int)rules.type) switch
        {
            SceneManager.BuildingFamily.support => "sky",
            SceneManager.BuildingFamily.factory => "amber",
            SceneManager.BuildingFamily.obstacle => "grass",
            SceneManager.BuildingFamily.decorative => "rose",
            SceneManager.BuildingFamily.block => "stone",
            SceneManager.BuildingFamily.residency => "cream",
            _ => "aqua",
        };
        var height = rules.isFloor ? 0.02f : Math.Min(size.x, size.z) * 0.4f;
        return $"size {size.x} {size.z}\nbox 0.06 0 0.06 {size.x - 0.12f} {height} {size.z - 0.12f} {colour}";
    }
}
