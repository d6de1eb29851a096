/*
 * Lays out the card of an inbox message and decides which request buttons it offers. Build
 * connects the buttons to the row that owns the item: the row turns "accept", "reject" or an empty
 * text into an event for the inbox screen, and opens the profiles itself. UpdateView later shows
 * or hides the buttons according to messageType, so the same card can serve messages of different
 * types.
 */
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.Social;

/// <summary>Displays a message in the inbox, with buttons to accept or reject a request from another player.</summary>
public sealed class InboxMessageItem : ServerMessageItem
{
    /// <summary>
    /// Build assigns these four, and UpdateView uses them without a check, so an item has to go
    /// through Build before it displays a message.
    /// </summary>
    SceneObject acceptButton = null!, rejectButton = null!, showUserProfile = null!, showTribeProfile = null!;

    /// <summary>
    /// Uses the item that the row already holds instead of creating one, because the row's SetData
    /// passes messages to that instance.
    /// </summary>
    public static SceneObject Build(InboxItemRenderer row)
    {
        var item = row.inboxMessageItem;
        return Kit.RowCard(item,
            new SceneObject("Icon", Box.Left(76))
            {
                new SceneObject("Picture", new Box(76, 76))
                {
                    // Both profile buttons fill the same picture, so UpdateView activates at most
                    // one of them.
                    item.iconImage, (item.showUserProfile = Profile(row.ShowUserProfile)),
                    (item.showTribeProfile = Profile(row.ShowTribeProfile)),
                },
            },
            new SceneObject("Message", Box.Fill())
            {
                new Column { Align = Anchor.Left },
                new SceneObject("Head", Box.Top(30))
                {
                    new Row { Spacing = 14, Align = Anchor.Left },
                    new SceneObject("Sender", Box.Fill()) { Kit.Line(item.senderText, 22, 30) },
                    new SceneObject("Date", new Box { MaxWidth = 220 })
                    {
                        new Column(), Kit.Line(item.dateText, 16, 30, 0.75f, Anchor.Right),
                    },
                },
                new SceneObject("Body", Box.Top(64)) { item.bodyText },
            },
            item.rejectButton = Kit.Button("red", new("reject_button"), new(() => row.InboxItmButtonAction("reject")), 150),
            item.acceptButton = Kit.Button("green", new("accept_button"), new(() => row.InboxItmButtonAction("accept")), 150),
            item.moreButton = Kit.Button("blue", item.buttonText, new(() => row.InboxItmButtonAction("")), 200));
    }

    protected override void UpdateView()
    {
        base.UpdateView();
        // Assigned for every type, not only for requests: a card that showed a request before has
        // to lose its buttons when it gets an announcement.
        acceptButton.Active = rejectButton.Active =
            messageType is MESSAGE_EVENT_INVITE_TO_TRIBE or MESSAGE_EVENT_JOIN_REQUEST or MESSAGE_EVENT_FRIEND_REQUEST;
        showTribeProfile.Active = messageType == MESSAGE_EVENT_INVITE_TO_TRIBE;
        // Depends on the two values set above. An invitation to a tribe makes both true, which
        // leaves only the tribe's profile; a friend request makes only the first true, which shows
        // the player's profile; an announcement shows neither.
        showUserProfile.Active = acceptButton.Active && !showTribeProfile.Active;
    }

    /// <summary>
    /// Creates a button that covers the sender's image and opens the profile of the player or tribe that has sent a request.
    /// </summary>
    static SceneObject Profile(Action show) => new("Profile", Box.Fill())
    {
        new Button(show), new SceneObject("Info", Box.At(-6, -6, 34, 34, Anchor.BottomRight)) { Kit.Picture("info") },
    };
}
