/*
 * Puts two text objects into a tooltip frame in Build, and fills them in SetData from the rules of
 * a building type.
 */
namespace Pellorin.Buildings;

/// <summary>A tooltip with the name and a short description of a building type.</summary>
public sealed class BuildingTooltip : BaseTooltip
{
    readonly TextLocalization nameTextLocalization = new(), bodyTextLocalization = new();

    public static SceneObject Build()
    {
        var card = new BuildingTooltip();
        return TooltipFrame.Build(card,
            Kit.Line(card.nameTextLocalization, 27, 36, anchor: Anchor.Center), Kit.Paragraph(card.bodyTextLocalization, 22));
    }

    public override void SetData(object data)
    {
        // The cast throws for data of another type. The name "bakery" leads to "bakery" and
        // "bakery_info_tooltip".
        var rules = (BuildingsRules)data;
        nameTextLocalization.SetText(true, rules.name);
        bodyTextLocalization.SetText(true, rules.name + "_info_tooltip");
    }
}
