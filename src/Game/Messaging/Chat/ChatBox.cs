namespace Pellorin.Messaging;

/// <summary>
/// A chat to read and to write in. It follows the newest message, unless the player has scrolled up: then a button tells that
/// there is something new.
/// </summary>
public abstract class ChatBox : DravelObject
{
    const float recyclerScrollSpeed = 3500;

    /// <summary>Rows from the end within which the player still counts as being there.</summary>
    const int chatBottomGapSize = 2;

    readonly RecyclerVerticalScroll recyclerViewVertical = new(ChatItemRenderer.Build) { listType = ListCustomFeatures.ListKinds.Tooltip };
    readonly TextInput chatInputField = new() { MaxLength = 300 };
    bool isFirstData = true;
    ChatMessageData? lastMessageCache;

    protected abstract ChatController owner { get; }

    protected List<ChatMessageData> ChatList => owner.GetChatList();

    protected static SceneObject Build(ChatBox box)
    {
        var list = box.recyclerViewVertical;
        list.newMessageBadge = new("NewMessages", Box.At(0, 10, 260, 76, Anchor.Bottom), active: false)
        {
            Kit.Button("blue", new("new_messages_button"), new(box.ScrollDown), 260),
        };
        var input = box.chatInputField;
        input.Display = text => PersianFixer.ForLabel(text.AsTyped(), Localization.instance?.isRTL == true);
        (input.FontSize, input.Color) = (24, Kit.Ink);
        return new("Chat", Box.Fill())
        {
            box,
            new Column { Spacing = 12 },
            new SceneObject("Messages", Box.Fill())
            {
                list,
                new SceneObject("Rows", Box.Top()) { new Column { Spacing = 10 } },
                new SceneObject("Nothing", Box.Fill()) { new EmptyNote(() => box.ChatList.Count == 0), Kit.Nothing(new("chat_empty")) },
                list.newMessageBadge,
            },
            new SceneObject("Write", Box.Bottom(76))
            {
                new Row { Spacing = 12, Align = Anchor.Center },
                new SceneObject("Field", Box.Fill()) { Kit.Picture("field"), new SceneObject("Text", Box.Fill(new(20, 4, 20, 6))) { input } },
                Kit.Button("green", new("send_button"), new(), 180), // a touch anywhere ends the writing, and sends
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

    public void ScrollDown()
    {
        if (ChatList.Count > 0)
            recyclerViewVertical.ScrollToCell(ChatList.Count - 1, recyclerScrollSpeed);
        recyclerViewVertical.ShowNewMessageBadge(false);
        UpdateLastMessageSeen();
    }

    protected virtual void UpdateLastMessageSeen()
    {
    }

    protected override void OnStarted() => chatInputField.Ended += _ => SendChatMessage().LogFailure(this);

    /// <summary>The rows stay where the player reads them.</summary>
    protected virtual void HandleChatMessage()
    {
        if (owner.lastMessage?.Player.Id == _player.id)
            ShowEnd();
        else
        {
            recyclerViewVertical.RefreshCells();
            if (!Equals(owner.lastMessage, lastMessageCache))
                recyclerViewVertical.ShowNewMessageBadge(true);
        }
    }

    protected void RedrawRows() => recyclerViewVertical.RefreshCells();

    protected void ScrollTo(int index) => recyclerViewVertical.ScrollToCell(index, recyclerScrollSpeed);

    void Owner_NotificationChangedHandler(ChatEvent.ChatNotificationArgs args) => RefreshChatMessageList();

    void RefreshChatMessageList()
    {
        recyclerViewVertical.AddDataToSource(ChatList);
        if (isFirstData)
            recyclerViewVertical.RefillCellsFromEnd();
        else if (recyclerViewVertical.GetCurrentIndex(fromTop: false) + chatBottomGapSize >= ChatList.Count)
            ShowEnd();
        else
            HandleChatMessage();
        isFirstData = false;
        lastMessageCache = owner.lastMessage;
    }

    void ShowEnd()
    {
        recyclerViewVertical.RefillCellsFromEnd();
        recyclerViewVertical.ShowNewMessageBadge(false);
        UpdateLastMessageSeen();
    }

    /// <summary>Not what is still being written when the panel closes.</summary>
    async Task SendChatMessage()
    {
        var text = chatInputField.Text;
        if (!IsActive || text == "")
            return;
        chatInputField.Text = "";
        await owner.SendChatMessage(text, withPostCaching: true);
    }
}
