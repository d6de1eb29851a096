/*
 * Fills a row from a PlayerRecord and keeps that record, so that the nested tooltip trigger on the
 * same card can find it through the row and return it as a liker.
 */
namespace Pellorin.Social;

/// <summary>A row that displays another player who likes the current player's city, and since when.</summary>
public sealed class LikersListItemRenderer : BaseItemRenderer
{
    readonly TextLocalization playerName = new(), time = new(), playerLevel = new();
    PlayerRecord? playerRecord;

    public static SceneObject Build()
    {
        var row = new LikersListItemRenderer();
        var card = Kit.RowCard(row, Kit.Level(row.playerLevel), Kit.Texts(row.playerName),
            new SceneObject("Time", new Box(190, 50)) { Kit.Line(row.time, 18, 50, 0.75f, Anchor.Right) });
        card.Add(new LikersItemButtonListTooltipTrigger());
        return card;
    }

    public PlayerRecord? GetPlayerRecord() => playerRecord;

    public override void SetData(object data)
    {
        playerRecord = (PlayerRecord)data;
        playerName.SetText(false, playerRecord.Name.AsName());
        // The age is worked out once, from LastGiftReceivedAt to now, so the displayed text stays
        // the same until SetData runs again.
        time.SetText(false, Kit.Age(TimeManagerCore.UtcNowTimestamp - playerRecord.LastGiftReceivedAt));
        playerLevel.SetText(false, Kit.Number(playerRecord.Level));
    }

    sealed class LikersItemButtonListTooltipTrigger : FriendItemButtonListTooltipTrigger
    {
        protected override PlayerRecord? GetPlayerRecord()
        {
            var liker = Get<LikersListItemRenderer>()?.GetPlayerRecord();
            // The relation is stored in the row's own record, not in a copy. A row that has no
            // data yet skips the assignment and returns null.
            liker?.RelationType = (int)PlayerRelation.Type.liker;
            return liker;
        }
    }
}
