namespace Pellorin.Social;

/// <summary>A friend, with what he has given and done.</summary>
public sealed class SortableFriendListItemRenderer : FriendListItemRenderer
{
    readonly TextLocalization playerLastGift = new(), playerOrdersScore = new();

    /// <summary>Days in which a gift still counts.</summary>
    public static int GIVERS_OPPORTUNITY { get; set; }

    public static new SceneObject Build()
    {
        var row = new SortableFriendListItemRenderer();
        return Build(row,
            new SceneObject("Gift", new Box(300, 50)) { Kit.Line(row.playerLastGift, 19, 50, 0.8f, Anchor.Center) },
            new SceneObject("Orders", new Box(120, 50)) { Kit.Line(row.playerOrdersScore, 22, 50, 1, Anchor.Center) });
    }

    public override void SetData(object data)
    {
        base.SetData(data);
        var friend = (PlayerRecord)data;
        if (IsCurrentPlayerId(friend.Id))
        {
            friend.RelationType = (int)PlayerRelation.Type.none;
            playerLastGift.SetText(false, "----------");
        }
        else
            SetProperLastGiftMessageForFriend(friend.LastGiftReceivedAt);
        playerOrdersScore.SetText(false, Kit.Number(friend.OrderCount));
    }

    /// <summary>Days begin with the player's midnight, as those of the gifts do.</summary>
    void SetProperLastGiftMessageForFriend(int receivedAt)
    {
        var days = (int)Math.Ceiling((TimeManagerCore.LastMidnight - receivedAt) / 86400.0);
        if (receivedAt == 0)
            playerLastGift.SetText(true, "last_gift_sent_never");
        else if (days <= 0)
            playerLastGift.SetText(true, "recently");
        else if (days <= GIVERS_OPPORTUNITY)
            playerLastGift.SetText(true, "last_gift_message", days);
        else
            playerLastGift.SetText(true, "last_gift_sent_long_time_ago");
    }
}
