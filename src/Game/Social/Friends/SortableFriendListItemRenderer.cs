namespace Pellorin.Social;

/// <summary>A row that displays a friend, the time since the friend's last gift, and the number of completed orders.</summary>
public sealed class SortableFriendListItemRenderer : FriendListItemRenderer
{
    readonly TextLocalization playerLastGift = new(), playerOrdersScore = new();

    /// <summary>If a friend's last gift is older than this number of days, the row only says that it was long ago.</summary>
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

    /// <summary>Shows how many days ago the friend sent the last gift to the player.</summary>
    /// <remarks>A new day starts at midnight, as in the limits for gifts.</remarks>
    /// <param name="receivedAt">The time of the gift, in seconds since 1970, or 0 if there was none.</param>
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
