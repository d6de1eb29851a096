namespace Pellorin.Social;

/// <summary>Displays the name and the points of a tribe member who has loaded the tribe ship.</summary>
public sealed class CoopShipRankingItemRenderer : BaseItemRenderer
{
    readonly TextLocalization playerName = new(), point = new();

    public static SceneObject Build()
    {
        var row = new CoopShipRankingItemRenderer();
        return Kit.RowCard(row,
            new SceneObject("Name", Box.Fill()) { new Column { Align = Anchor.Left }, Kit.Line(row.playerName, 21, 32) },
            new SceneObject("Points", new Box(64, 36)) { Kit.Caption(22), row.point });
    }

    public override void SetData(object data)
    {
        var member = (CoopShipRankingItemData)data;
        playerName.SetText(false, member.playerName.AsName());
        point.SetText(false, Kit.Number(member.point));
    }
}
