/*
 * Turns one chat message at a time into a notice, a text bubble or a request bubble. Build creates
 * the objects for all three looks once, and SetData then switches them on or off and fills them
 * through ShowNotice, ShowRequest and ShowBubble. Clicks on the buttons of a request start
 * TryToDonate or Collect, which wait for the server and share one mutex. Because the row can
 * receive another message during such a wait, these paths keep the message they started with
 * instead of relying on messageData.
 */
using static Pellorin.Messaging.TribeChatController;

namespace Pellorin.Messaging;

/// <summary>
/// A row in a chat: a written message, a tribe member's request for items with its progress, or a notice from the server.
/// </summary>
public sealed class ChatItemRenderer : BaseItemRenderer
{
    const float BubbleWidth = 640;

    /// <summary>The text keys of the notices in the chat, by the type of the notice.</summary>
    /// <remarks>The notice that the tribe has changed is missing, because its text depends on the member's role.</remarks>
    static readonly Dictionary<ChatMessageType, string> notices = new()
    {
        [ChatMessageType.donationNotification] = "donation_notification_message",
        [ChatMessageType.tribeMemberLeftNotification] = "tribe_member_left_message",
        [ChatMessageType.coopShipEnrollNotification] = "tribe_coop_enrolled_chat_message_with_name",
        [ChatMessageType.coopShipPickedNotification] = "tribe_coop_ship_picked_chat_message_with_name",
        [ChatMessageType.coopEventStartedNotification] = "tribe_coop_event_started_chat_message",
        [ChatMessageType.coopEventEndedNotification] = "tribe_coop_event_ended_chat_message",
        [ChatMessageType.coopCurrentShipEndedNotification] = "tribe_coop_current_ship_ended_chat_message",
        [ChatMessageType.coopEventIsColsingNotification] = "tribe_coop_event_is_closing_chat_message",
        [ChatMessageType.tribeMemberPromoteNotification] = "tribe_member_promote_message",
        [ChatMessageType.tribeMemberDemoteNotification] = "tribe_member_demote_message",
        [ChatMessageType.coopShoutNotification] = "coop_shout_chat_message",
    };

    readonly Column sides = new() { Padding = new(4, 0, 18, 0) };
    readonly TextLocalization senderNameText = new(), senderLevelText = new(), messageTimeText = new(), messageText = new(),
        notifMessage = new();
    readonly Label messageLabel = new() { FontSize = 26, Color = Kit.Ink, Wraps = true };
    /// <summary>
    /// Sits in an object of its own that stretches behind the content, so that ShowBubble can flip
    /// it without mirroring the texts.
    /// </summary>
    readonly Picture bubbleFrameImage = new();
    readonly ItemAmount requestProduct = new();
    readonly ItemTooltipTrigger requestExplanation = new();
    readonly CustomSlider requestSlider = new() { format = CustomSlider.labelFormat.Ratio };
    /// <summary>
    /// The donate button accepts quick clicks because TryToDonate queues them, so none has to be
    /// dropped while an earlier donation is on its way.
    /// </summary>
    readonly Button donateButton = new() { AllowsQuickClicks = true }, collectButton = new();
    /// <summary>
    /// Shared by TryToDonate and Collect, so a collection also waits for a running donation of this
    /// row and the other way round. It belongs to the row, not to the message.
    /// </summary>
    readonly SemaphoreQueue mutex = new(1, 1);
    /// <summary>
    /// Build assigns these while it creates the tree. SetData relies on them, so a row must come
    /// from Build.
    /// </summary>
    SceneObject bubble = null!, senderObject = null!, deliveringFlasherIcon = null!, notifObject = null!, textObject = null!,
        requestObject = null!;

    /// <summary>
    /// Starts as an empty message, so it is not null before the first SetData. Code that continues
    /// after an await must use its own copy of the reference.
    /// </summary>
    public ChatMessageData messageData { get; private set; } = new();

    public static SceneObject Build()
    {
        var row = new ChatItemRenderer();
        var product = Kit.Item(row.requestProduct, 72);
        product.Add(row.requestExplanation);
        // Without the picture of the warehouse, the number would look like the requested amount.
        product.Add(new SceneObject("Storage", Box.At(-14, -4, 32, 32, Anchor.BottomLeft)) { Kit.Picture("storage") });
        return new("Message", Box.Top())
        {
            row, row.sides, new ChatItemButtonListTooltipTrigger(),
            (row.notifObject = new("Notice", Box.Top())
            {
                new Label { FontSize = 21, Color = Kit.Ink.WithAlpha(0.7f), Wraps = true }, row.notifMessage,
            }),
            (row.bubble = new("Bubble", new Box(BubbleWidth))
            {
                new SceneObject("Frame", new Box
                {
                    AnchorMax = Vector2.One, AnchorMin = Vector2.Zero, IgnoresLayout = true,
                }) { row.bubbleFrameImage },
                new Column { Padding = new(26, 14, 26, 20), Spacing = 4 },
                new SceneObject("Head", Box.Top(32))
                {
                    new Row { Spacing = 8, Align = Anchor.Left },
                    (row.senderObject = new("Sender", new Box(330, 32))
                    {
                        new Row { Spacing = 8, Align = Anchor.Left },
                        new SceneObject("Level", new Box(34, 34))
                        {
                            Kit.Picture("level"), new SceneObject("Number", Box.Fill(4)) { Kit.Caption(17), row.senderLevelText },
                        },
                        new SceneObject("Name", Box.Fill()) { Kit.Line(row.senderNameText, 22, 32) },
                    }),
                    new SceneObject("Time", Box.Fill()) { Kit.Line(row.messageTimeText, 17, 32, 0.75f, Anchor.Right) },
                    (row.deliveringFlasherIcon = new("Delivering", new Box(26, 26)) { new FlasherTweener(), Kit.Picture("waiting") }),
                },
                (row.textObject = new("Text", Box.Top()) { row.messageLabel, row.messageText }),
                (row.requestObject = new("Request", Box.Top(84))
                {
                    new Row { Spacing = 14, Align = Anchor.Center },
                    product,
                    Kit.Bar(row.requestSlider, 260),
                    Kit.Button("green", new("donate_button"), row.donateButton, 200),
                    Kit.Button("green", new("collect_button"), row.collectButton, 200),
                }),
            }),
        };
    }

    /// <summary>
    /// Valid only if the message carries a donation request, as the code expects for requests and
    /// donation notices. Check the type before using it.
    /// </summary>
    DonationRequest Request => messageData.DonationRequest!;

    /// <summary>
    /// Runs again when the row is reused and after a donation, so each part that depends on the
    /// message must be set in both directions, not only switched on.
    /// </summary>
    public override void SetData(object data)
    {
        messageData = (ChatMessageData)data;
        var type = GetMessageType(messageData);
        var isRequest = type == ChatMessageType.donation;
        bubble.Active = isRequest || type == ChatMessageType.message;
        // Relies on the numeric order of ChatMessageType: whatever lies above donation is shown as
        // a notice. A new type placed there needs an entry in notices, or ShowNotice words it as a
        // change of role.
        notifObject.Active = type > ChatMessageType.donation;
        if (notifObject.Active)
            ShowNotice(type);
        if (!bubble.Active)
            return;
        (textObject.Active, requestObject.Active) = (!isRequest, isRequest);
        if (isRequest)
            ShowRequest();
        else
        {
            var text = Toolbox.FilterWhiteList(messageData.Message);
            // Left if the script of the text matches the direction of the interface, otherwise
            // Right. Persian text in a left-to-right interface compares true with false and so
            // goes to the right.
            messageLabel.Anchor = Toolbox.IsTextPersian(text) == _localization.isRTL ? Anchor.Left : Anchor.Right;
            messageText.SetText(false, text.AsTyped());
        }
        ShowBubble(isRequest ? Request.Owner : messageData.Player, isRequest ? Request.CreatedAt : messageData.Timestamp,
            isOwn: isRequest ? Request.Owner.Id == _player.id : messageData.Player.Name == _player.playerName);
    }

    /// <summary>
    /// The handlers are attached once here rather than in SetData, where each reuse of the row
    /// would add another one and a single click would donate several times.
    /// </summary>
    protected override Task OnCreated()
    {
        donateButton.Clicked += () => TryToDonate().LogFailure(this);
        collectButton.Clicked += CollectButton_OnClick;
        return base.OnCreated();
    }

    void ShowNotice(ChatMessageType type)
    {
        var (name, role) = (messageData.Player.Name.AsName(), (Tribe.TribeRole)messageData.Player.TribeRole);
        // The role matters only if the type has no entry in notices. Then MEMBER means joined,
        // NONE means removed, and any other role is announced as a promotion of the tribe member's
        // rank or similar upgrade.
        var key = notices.GetValueOrDefault(type) ?? role switch
        {
            Tribe.TribeRole.MEMBER => "member_added_to_tribe_message",
            Tribe.TribeRole.NONE => "member_removed_from_tribe_message",
            _ => "tribe_upgraded_message",
        };
        if (type == ChatMessageType.donationNotification)
            notifMessage.SetText(true, key, name, TribeMessages.GetDonationCount(messageData),
                _localization.GetString(Resource.GetType(Request.Product)));
        else
            notifMessage.SetText(true, key, name);
    }

    void ShowRequest()
    {
        var isOwn = Request.Owner.Id == _player.id;
        var product = new Product(Request.Product);
        // Shows the player's own stock in display units: 3 available items with a multiplier of 10
        // appear as 30. The button colour below depends on the unmultiplied number.
        requestProduct.Set(product.name, product.numAvailables * _player.GetResourceMultiplier(product.type));
        requestExplanation.Item = product;
        (requestSlider.Max, requestSlider.value) = (Request.MaxValue, Request.CurrentValue);
        requestSlider.OnValueChanged(Request.CurrentValue);
        donateButton.SceneObject.Active = !isOwn;
        // A full request, such as 5 of 5, disables the button entirely, whereas an empty stock
        // only greys it, so that the click can still explain the refusal.
        donateButton.Interactable = Request.CurrentValue < Request.MaxValue;
        collectButton.SceneObject.Active = isOwn;
        Paint(donateButton, product.numAvailables > 0);
        Paint(collectButton, Request.CurrentValue > 0);

        // A grey button can still be clicked. A message then explains what is missing.
        static void Paint(Button button, bool hasSomething) =>
            button.Get<Picture>()!.Sprite = Kit.Sprite(hasSomething ? "button-green" : "button-grey");
    }

    /// <summary>
    /// The time must use the same clock and unit as UtcNowTimestamp, because the displayed age is
    /// the difference of the two.
    /// </summary>
    void ShowBubble(PlayerRecord sender, int time, bool isOwn)
    {
        sides.Align = isOwn ? Anchor.TopRight : Anchor.TopLeft;
        bubbleFrameImage.Sprite = Kit.Sprite(isOwn ? "chat-buble-green" : "chat-buble-blue");
        // In right-to-left languages the bubble is mirrored, so that its tail is on the sender's side.
        bubbleFrameImage.Transform.LocalScale = new(_localization.isRTL ? -1 : 1, 1, 1);
        senderObject.Active = !isOwn;
        deliveringFlasherIcon.Active = isOwn && messageData.NotDeliveredYet;
        senderNameText.SetText(false, sender.Name.AsName());
        senderLevelText.SetText(false, Kit.Number(sender.Level));
        messageTimeText.SetText(false, Kit.Age(TimeManagerCore.UtcNowTimestamp - time));
    }

    /// <summary>Donates one item to the tribe member whose request for items this row displays.</summary>
    /// <remarks>Each call waits for the previous one, so that fast clicks donate one item after the other.</remarks>
    async Task TryToDonate()
    {
        // The row may display another message by the time the previous donation is finished.
        var message = messageData;
        await mutex.WaitAsync();
        try
        {
            // The row may have been destroyed while this call waited for its turn.
            if (IsDestroyed)
                return;
            // Keep the current player, because the game may load another city while the server answers.
            var (player, request) = (_player, message.DonationRequest);
            // Checked after the wait, because the previous donation may have filled the request.
            // With 4 of 5 and two quick clicks, the first raises the count to 5 and the second
            // ends here.
            if (request == null || request.CurrentValue >= request.MaxValue)
                return;
            var unit = new Requirement(request.Product, 1);
            if (!unit.enough)
            {
                LogManager.Refuse("no_doable_order");
                return;
            }
            // The item leaves the stock before the server answers, so that it cannot be spent
            // elsewhere in the meantime.
            player.RemoveResource(unit, Player.ResourceUpdateEvent.Donate, "donateSend");
            request.CurrentValue++;
            // Stays false if SendDonation throws, so the finally block undoes the donation after
            // an exception as well as after a refusal.
            var isGiven = false;
            try
            {
                isGiven = await DonationRequestManager.SendDonation(message);
            }
            finally
            {
                if (!isGiven)
                {
                    LogManager.Refuse("donation_not_successful");
                    player.AddResource(unit, Player.ResourceUpdateEvent.Donate, "donateSendFailed");
                    // Subtracts one instead of restoring a remembered count, which keeps other
                    // changes made to the request during the wait.
                    request.CurrentValue--;
                }
            }
            if (isGiven && !IsDestroyed)
                Celebrate(message, unit);
        }
        finally
        {
            // Without this release on every way out, one failure would block all later donations
            // and collections of this row.
            mutex.Release();
        }
    }

    void Celebrate(ChatMessageData message, Requirement unit)
    {
        // If the row now shows another message or is hidden, the animations would start at the
        // wrong place. The resource display and the sound below do not depend on the row.
        if (messageData == message && IsActive)
        {
            // The count was raised without redrawing, so this updates the progress, the stock and
            // the buttons.
            SetData(message);
            GUIAnimator.ReduceOneByOne([unit], requestSlider.Transform.Position, showMines: false, sourceScale: 1,
                start: requestProduct.Transform.Position);
            GUIAnimator.AchieveOneByOne(Resource.Type.xp, unit.product.xp, donateButton.Transform.Position, 1.5f);
        }
        _player.UpdateResourceGUI(true);
        _soundManager.Play("snap", ResourceManager.AudioType.mapElements, 0.8f, stopOtherSounds: true, normalize: true);
    }

    void CollectButton_OnClick()
    {
        // Kept for the confirmation popup: by the time the player accepts, the row may display
        // another message.
        var message = messageData;
        void TryToCollect() => Collect(message).LogFailure(this);

        // With 0 of 5 the click is refused. With 5 of 5, or once the remaining time is negative,
        // the items are collected at once. With 2 of 5 and time left, the player must confirm
        // first.
        if (Request.CurrentValue == 0)
            LogManager.Refuse("no_donation_yet");
        else if (Request.CurrentValue >= Request.MaxValue || GetRemainedTime(Request) < 0)
            TryToCollect();
        else
            ((BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.simpleConfirm, new Dictionary<string, object>
            {
                ["title"] = "", ["message"] = "unfinished_donation_collect_confirm_message",
            })).OnAccept += (_, _) => TryToCollect();
    }

    /// <summary>Gives the player the items that other tribe members have donated for the player's request.</summary>
    /// <remarks>Each call waits for the previous one, so that a double click collects the items only once.</remarks>
    async Task Collect(ChatMessageData message)
    {
        await mutex.WaitAsync();
        try
        {
            await DonationRequestManager.TryToCollectDonation(message, collectButton.Transform.Position);
        }
        finally
        {
            mutex.Release();
        }
    }
}
