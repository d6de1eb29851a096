namespace Pellorin.Social;

/// <summary>
/// Displays the name of a tribe that takes part in the ship race, on a background in the color that marks the tribe's ships.
/// </summary>
public sealed class TribeTicketItemRenderer : BaseItemRenderer
{
    readonly TextLocalization tribeName = new();
    readonly Picture frame = new(Kit.Sprite("card"));

    public static SceneObject Build()
    {
        var row = new TribeTicketItemRenderer();
        return new("Ticket", Box.Fill())
        {
            row, row.frame, new SceneObject("Name", Box.Fill(new(12, 3, 12, 9))) { Kit.Caption(20), row.tribeName },
        };
    }

    public override void SetData(object data)
    {
        var ticket = (TribeTicketItemData)data;
        tribeName.SetText(false, ticket.tribeName.AsName());
        frame.Color = ticket.color;
    }
}
