/*
 * Builds one row of a profile's totals and fills it from a PlayerProfileExtensionItem, with the
 * label looked up as a text key and the value shown as a formatted number.
 */
namespace Pellorin.Social;

/// <summary>Displays a total in a player's profile, such as the number of completed orders.</summary>
public sealed class PlayerProfileExtensionItemRenderer : BaseItemRenderer
{
    readonly TextLocalization label = new(), value = new();

    public static SceneObject Build()
    {
        var row = new PlayerProfileExtensionItemRenderer();
        return new("Total", Box.Fill())
        {
            row,
            new Row { Spacing = 12, Align = Anchor.Center },
            new SceneObject("Label", Box.Fill()) { Kit.Line(row.label, 21, 40, 0.8f) },
            new SceneObject("Value", Box.Left(150)) { Kit.Line(row.value, 23, 40, 1, Anchor.Right) },
        };
    }

    public override void SetData(object data)
    {
        var item = (PlayerProfileExtensionItem)data;
        label.SetText(true, item.Label);
        // An unknown total, -1, is displayed as 0 and so looks the same as a real 0. Other values
        // are formatted unchanged.
        value.SetText(false, Kit.Number(item.Value == -1 ? 0 : item.Value));
    }
}
