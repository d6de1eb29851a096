/*
 * Shows one line per chest, from golden down to bronze, with the chest's money. Build hands the
 * card's three text components to the lines, and SetData later writes the amounts into those same
 * components, so the lines are never rebuilt.
 */
namespace Pellorin.Social;

/// <summary>A tooltip that shows how much money is in each chest that a tribe can win in the ship race.</summary>
public sealed class CoopChestTooltip : BaseTooltip
{
    readonly TextLocalization goldenChestBody = new(), silverChestBody = new(), bromzeChestBody = new();

    public static SceneObject Build()
    {
        var card = new CoopChestTooltip();
        return TooltipFrame.Build(card,
            Line("chest-3", "coop_golden_chest_tooltip_title", card.goldenChestBody),
            Line("chest-2", "coop_silver_chest_tooltip_title", card.silverChestBody),
            Line("chest-1", "coop_bronze_chest_tooltip_title", card.bromzeChestBody));
    }

    public override void SetData(object data)
    {
        // Any other type of data throws here. If the data was created from a list without exactly
        // three amounts, its scores stay 0 and each line shows zero.
        var chests = (CoopChestTooltipData)data;
        goldenChestBody.SetText(false, Kit.Number(chests.goldenScore));
        silverChestBody.SetText(false, Kit.Number(chests.silverScore));
        bromzeChestBody.SetText(false, Kit.Number(chests.bronzeScore));
    }

    static SceneObject Line(string chest, string title, TextLocalization body) => new("Line", new Box(360, 62))
    {
        new Row { Spacing = 12, Align = Anchor.Center },
        Kit.Icon(chest, 58),
        new SceneObject("Title", Box.Fill()) { Kit.Line(new(title), 21, 58) },
        Kit.Amount("money", body),
    };
}
