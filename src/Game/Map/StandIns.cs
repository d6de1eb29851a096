using System.Text;
using Pellorin.Buildings;
using Pellorin.Core;
using static Pellorin.Map.SceneManager;

namespace Pellorin.Map;

/// <summary>
/// Drawings for the kinds of things that nobody has drawn: lists of solids, made from the kind's family, size and name.
/// </summary>
static class StandIns
{
    /// <summary>Lists the solids for a width, a depth, half of the smaller one, and a colour.</summary>
    delegate string Form(float w, float d, float h, string colour);

    /// <summary>What decorations are made of, by a word in their names.</summary>
    static readonly (string Word, Form Form)[] forms =
    [
        ("lego", (w, d, h, c) => $"box 0.06 0 0.06 {w - 0.12f} 0.5 {d - 0.12f} {c}\ncolumn {h} 0.5 {h} 0.22 0.12 {c}"),
        ("neonLight", (_, _, h, c) => $"column {h} 0 {h} 0.12 0.1 slate\ncolumn {h} 0.1 {h} 0.06 1.3 {c}\nglow {h} 1.3 {h} 0.5 {c}"),
        ("pyramid", (w, d, _, c) => $"pyramid 0.1 0 0.1 {w - 0.2f} 0.9 {d - 0.2f} {c}"),
        ("sphere", (_, _, h, c) => $"ball {h} 0.42 {h} 0.38 {c}"),
        ("hill", (_, _, h, c) => $"dome {h} 0 {h} {h - 0.15f} {h * 1.2f} {c}"),
        ("hole", (w, d, _, c) => $"plate 0.05 0 0.05 {w - 0.1f} {d - 0.1f} sand\nplate 0.3 0.01 0.3 {w - 0.6f} {d - 0.6f} {c}"),
        ("aquarium", (w, d, _, _) => $"box 0.1 0 0.1 {w - 0.2f} 0.25 {d - 0.2f} slate\nbox 0.15 0.25 0.15 {w - 0.3f} 0.9 {d - 0.3f} glass"),
        ("flowerPot", (_, _, h, _) => $"column {h} 0 {h} 0.25 0.4 brick top=0.38\nball {h} 0.6 {h} 0.3 leaf"),
        ("Tree", (_, _, h, _) => $"column {h} 0 {h} 0.1 0.8 bark\nball {h} 1.3 {h} 0.55 leaf"),
        ("Stone", (_, _, h, _) => $"ball {h} 0.3 {h} 0.35 stone"),
        ("Leaves", (_, _, h, _) => $"ball {h} 0.2 {h} 0.3 leaf"),
        ("Reward", (_, _, h, _) => $"column {h} 0 {h} 0.35 0.3 stone\ncolumn {h} 0.3 {h} 0.1 0.5 gold top=0.2\nball {h} 1 {h} 0.25 gold"),
        ("", (w, d, _, c) => $"box 0.1 0 0.1 {w - 0.2f} 0.6 {d - 0.2f} {c}"),
    ];

    /// <summary>Words in the names that tell a colour.</summary>
    static readonly (string Word, string Colour)[] colours =
    [
        ("Red", "red"), ("Orange", "amber"), ("Yellow", "sun"), ("Green", "mint"), ("Blue", "sky"), ("Purple", "plum"), ("Cyan", "aqua"),
        ("Metal", "steel"), ("Glass", "glass"), ("cean", "water"), ("esert", "sand"), ("ountain", "stone"), ("ainforest", "moss"), ("rass", "grass"),
        ("road", "slate"), ("light", "stone"), ("dark", "slate"), ("dirt", "soil"), ("rick", "brick"), ("marble", "white"), ("gravel", "stone"),
        ("kashi", "aqua"), ("calcareous", "cream"),
    ];

    static readonly string[] otherColours = ["coral", "rose", "plum", "violet", "sky", "aqua", "mint", "sun", "amber"];

    /// <summary>Makes up for all kinds without a drawing. The rules tell how large they are.</summary>
    public static void Add(AssetsData assets) => ResourceManager.AddSkeletons(ResourceManager.SkeletonType.map,
        assets.buildings.Select(rules => (rules.name, Draw(rules, new Building { type = rules.type, typeString = rules.name }.size))));

    static string Draw(BuildingsRules rules, IntVector2 size)
    {
        var colour = Array.Find(colours, entry => rules.name.Contains(entry.Word)).Colour ?? otherColours[(int)rules.type % otherColours.Length];
        Form form = GetBuildingFamily((int)rules.type) switch
        {
            BuildingFamily.obstacle => rules.menuType == -2 ? LandForSale : Land,
            _ when rules.isFloor => Floor,
            BuildingFamily.decorative => Array.Find(forms, form => rules.name.Contains(form.Word)).Form,
            BuildingFamily.residency => House,
            BuildingFamily.factory when rules.menuType == 1 => Field,
            BuildingFamily.factory when rules.menuType == 2 => Pen,
            _ => Hall,
        };
        return $"size {size.x} {size.z}\n{form(size.x, size.z, Math.Min(size.x, size.z) / 2f, colour)}";
    }

    static string Floor(float w, float d, float h, string colour) => $"poly 0,0,0 {w},0,0 {w},0,{d} 0,0,{d} {colour}";

    static string House(float w, float d, float h, string colour) => $"""
        plate 0.1 0 0.1 {w - 0.2f} {d - 0.2f} grass
        box 0.5 0 0.5 {w - 1} {h * 0.8f} {d - 1} cream
        gable 0.35 {h * 0.8f} 0.35 {w - 0.7f} {h * 0.7f} {d - 0.7f} {colour} wall=cream
        pane left 0.8 0 0.5 0.4 0.6 wood
        pane right {w - 0.5f} 0.3 0.8 0.4 0.4 glass
        """;

    static string Field(float w, float d, float h, string colour) => $"""
        plate 0.05 0 0.05 {w - 0.1f} {d - 0.1f} soil
        box 0.2 0 {d - 0.5f} {w - 0.4f} 0.12 0.3 {colour}
        box 0.2 0 0.2 {w - 0.4f} 0.12 0.3 leaf
        """;

    static string Pen(float w, float d, float h, string colour) => $"""
        plate 0.05 0 0.05 {w - 0.1f} {d - 0.1f} grass
        box 0.3 0 {d - 1.4f} {w - 0.9f} 0.7 1.1 wood
        gable 0.2 0.7 {d - 1.5f} {w - 0.7f} 0.5 1.3 {colour} wall=wood
        rope 0.1,0.25,{d - 0.1f} 0.1,0.25,0.1 {w - 0.1f},0.25,0.1 {w - 0.1f},0.25,{d - 0.1f} width=0.06 bark
        """;

    static string Hall(float w, float d, float h, string colour) => $"""
        plate 0.05 0 0.05 {w - 0.1f} {d - 0.1f} stone
        box 0.4 0 0.4 {w - 0.8f} {h * 0.7f} {d - 0.8f} white
        box 0.3 {h * 0.7f} 0.3 {w - 0.6f} 0.15 {d - 0.6f} {colour}
        dome {w / 2} {h * 0.7f + 0.15f} {d / 2} {h * 0.55f} {h * 0.6f} {colour}
        pane left 0.8 0 0.4 0.5 0.5 slate
        pane right {w - 0.4f} 0.2 0.8 0.5 0.4 glass
        """;

    static string Land(float w, float d, float h, string colour) => $"box 0 -0.8 0 {w} 0.8 {d} grass";

    /// <summary>The frame of land that can be bought, and the blocks from which it grows, the farthest first.</summary>
    static string LandForSale(float w, float d, float h, string colour)
    {
        var solids = new StringBuilder($"slot frame\nrope 0,0,0 {w},0,0 {w},0,{d} 0,0,{d} 0,0,0 width=0.12 aqua\n");
        for (var z = (int)d - 1; z >= 0; z--)
            for (var x = 0; x < w; x++)
                solids.Append($"slot F0X{x}Y{z}\nbox {x} -0.8 {z} 1 0.8 1 grass\n");
        return solids.ToString();
    }
}
