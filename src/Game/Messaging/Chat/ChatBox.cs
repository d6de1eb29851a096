namespace Pellorin.Messaging;

/// <summary>A chat with a list of messages and an input field.</summary>
/// <remarks>
/// The list scrolls to new messages, unless the player has scrolled up to older messages. Then a button leads back to the newest one. While
/// the player touches the window, the list does not change: new messages wait until the touch is over.
/// </remarks>
public abstract class ChatBox : DravelObject, IFrameHook
{
    const float recyclerScrollSpeed = 3500;

    /// <summary>How long the list of messages stays unchanged after the player has touched it, in seconds.</summary>
    /// <remarks>This lets the player press the same donate button again.</remarks>
    const double UpdatePauseAfterTouch = 1;

    readonly RecyclerVerticalScroll recyclerViewVertical = new(ChatItemRenderer.Build)
    {
        listType = ListCustomFeatures.ListKinds.Tooltip, FillsAvailableHeight = true,
    };
    readonly TextInput chatInputField = Kit.MessageInput(300);
    bool isFirstData = true, hasPendingUpdate;

    protected abstract ChatController owner { get; }

    protected List<ChatMessageData> ChatList => owner.GetChatList();

    /// <summary>Whether the chat has received a newer message than those in the displayed list.</summary>
    bool HasUndisplayedMessage => owner.lastMessage is { } last && !recyclerViewVertical.Has(last);

    /// <summary>Whether the player has just written a message that is not in the displayed list yet.</summary>
    bool HasUndisplayedOwnMessage => HasUndisplayedMessage && owner.lastMessage!.Player.Id == _player.id;

    bool IsUpdatePaused =>
        App.Input.Touches.Count > 0 || App.Time - recyclerViewVertical.TouchedAt < UpdatePauseAfterTouch && !HasUndisplayedOwnMessage;

    protected static SceneObject Build(ChatBox box)
    {
        var list = box.recyclerViewVertical;
        list.newMessageBadge = new("NewMessages", Box.At(0, 10, 260, 76, Anchor.Bottom), active: false)
        {
            Kit.Button("blue", new("new_messages_button"), new(box.ScrollDown), 260),
        };
        return new("Chat", Box.Fill())
        {
            box,
            new Column { Spacing = 12 },
            new SceneObject("Messages", Box.Fill())
            {
                list,
                // Anchored at the bottom, so that the newest messages remain visible when the window becomes lower.
                new SceneObject("Rows", Box.Bottom()) { new Column { Spacing = 10 } },
                Kit.Scrollbar(),
                new SceneObject("Nothing", Box.Fill())
                {
                    new ConditionalContent(() => box.ChatList.Count == 0), Kit.Nothing(new("chat_empty")),
                },
                list.newMessageBadge,
                new SceneObject("GoDown", Box.Fill())
                {
                    // If there are new messages, the button that mentions them leads to the same place.
                    new ConditionalContent(() => !list.IsAtEnd && !list.newMessageBadge.Active),
                    new SceneObject("Button", Box.At(-8, 8, 60, 60, Anchor.BottomRight))
                    {
                        Kit.Picture("down"), new Button(box.ScrollDown),
                    },
                },
            },
            new SceneObject("Write", Box.Bottom(76))
            {
                new Row { Spacing = 12, Align = Anchor.Center },
                Kit.FieldWithoutName(Box.Fill(), box.chatInputField),
                Kit.Button("green", new("send_button"), new(box.SendChatMessage), 180),
            },
        };
    }

    public virtual void Open()
    {
        owner.NotificationChanged += Owner_NotificationChangedHandler;
        isFirstData = true;
        RefreshChatMessageList();
    }

    public virtual void Close() => owner.NotificationChanged -= Owner_NotificationChangedHandler;

    public void OnFrame()
    {
        if (hasPendingUpdate && !IsUpdatePaused)
            RefreshChatMessageList();
        if (recyclerViewVertical.newMessageBadge!.Active && recyclerViewVertical.IsAtEnd)
            MarkAllAsSeen();
    }

    public void ScrollDown()
    {
        if (ChatList.Count > 0)
            ScrollTo(ChatList.Count - 1);
        MarkAllAsSeen();
    }

    protected virtual void UpdateLastMessageSeen()
    {
    }

    protected override void OnStarted() => chatInputField.Entered += SendChatMessage;

    /// <summary>Tells the player that another player's message has arrived, with a button that scrolls to the new messages.</summary>
    /// <remarks>Called when another player's message arrives while the player reads older messages.</remarks>
    protected virtual void HandleChatMessage() => recyclerViewVertical.ShowNewMessageBadge(true);

    protected void ScrollTo(int index)
    {
        if (hasPendingUpdate)
            RefreshChatMessageList();
        recyclerViewVertical.ScrollToCell(index, recyclerScrollSpeed);
    }

    void Owner_NotificationChangedHandler(ChatEvent.ChatNotificationArgs args)
    {
        if (IsUpdatePaused)
            hasPendingUpdate = true;
        else
            RefreshChatMessageList();
    }

    void RefreshChatMessageList()
    {
        var (wasAtEnd, hasNews, hasOwnNews) = (recyclerViewVertical.IsAtEnd, HasUndisplayedMessage, HasUndisplayedOwnMessage);
        hasPendingUpdate = false;
        if (isFirstData)
        {
            isFirstData = false;
            recyclerViewVertical.AddDataToSource(ChatList);
            recyclerViewVertical.RefillCellsFromEnd();
            return;
        }
        recyclerViewVertical.UpdateData(ChatList);
        if (hasOwnNews || hasNews && wasAtEnd)
        {
            recyclerViewVertical.RefillCellsFromEnd();
            MarkAllAsSeen();
        }
        else if (hasNews)
            HandleChatMessage();
    }

    void MarkAllAsSeen()
    {
        recyclerViewVertical.ShowNewMessageBadge(false);
        UpdateLastMessageSeen();
    }

    /// <summary>Sends the text in the input field to the chat.</summary>
    /// <remarks>Called only for the Enter key and the Send button. A touch elsewhere keeps the unfinished text.</remarks>
    void SendChatMessage()
    {
        chatInputField.Focus(); // The Enter key has removed the focus. The player may want to write another message.
        var text = chatInputField.Text;
        if (text == "")
            return;
        chatInputField.Text = "";
        owner.SendChatMessage(text, withPostCaching: true).LogFailure(this);
    }
}
