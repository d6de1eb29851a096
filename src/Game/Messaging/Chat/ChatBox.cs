namespace Pellorin.Messaging;

/// <summary>
/// A chat to read and to write in. It follows the newest message, unless the player has scrolled up: then a button tells that
/// there is something new. Nothing moves under a finger: what comes meanwhile waits.
/// </summary>
public abstract class ChatBox : DravelObject, IFrameHook
{
    const float recyclerScrollSpeed = 3500;

    /// <summary>Seconds in which the rows stay after a touch: who gives piece by piece taps the same place again.</summary>
    const double StillTime = 1;

    readonly RecyclerVerticalScroll recyclerViewVertical = new(ChatItemRenderer.Build) { listType = ListCustomFeatures.ListKinds.Tooltip, TakesAllRoom = true };
    readonly TextInput chatInputField = new() { MaxLength = 300 };
    bool isFirstData = true, isBehind;

    protected abstract ChatController owner { get; }

    protected List<ChatMessageData> ChatList => owner.GetChatList();

    /// <summary>The newest message does not show yet.</summary>
    bool HasNews => owner.lastMessage is { } last && !recyclerViewVertical.Has(last);

    /// <summary>And the player has written it.</summary>
    bool HasOwnNews => HasNews && owner.lastMessage!.Player.Id == _player.id;

    bool IsHeld => App.Input.Touches.Count > 0 || App.Time - recyclerViewVertical.TouchedAt < StillTime && !HasOwnNews;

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
                new SceneObject("Rows", Box.Bottom()) { new Column { Spacing = 10 } }, // when the window gets lower, the newest stay
                new SceneObject("Nothing", Box.Fill()) { new EmptyNote(() => box.ChatList.Count == 0), Kit.Nothing(new("chat_empty")) },
                list.newMessageBadge,
            },
            new SceneObject("Write", Box.Bottom(76))
            {
                new Row { Spacing = 12, Align = Anchor.Center },
                Kit.BareField(Box.Fill(), box.chatInputField),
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
        if (isBehind && !IsHeld)
            RefreshChatMessageList();
        if (recyclerViewVertical.newMessageBadge!.Active && recyclerViewVertical.IsAtEnd)
            SeeEnd();
    }

    public void ScrollDown()
    {
        if (ChatList.Count > 0)
            ScrollTo(ChatList.Count - 1);
        SeeEnd();
    }

    protected virtual void UpdateLastMessageSeen()
    {
    }

    protected override void OnStarted() => chatInputField.Entered += SendChatMessage;

    /// <summary>Somebody has written something while the player reads further up.</summary>
    protected virtual void HandleChatMessage() => recyclerViewVertical.ShowNewMessageBadge(true);

    protected void ScrollTo(int index)
    {
        if (isBehind)
            RefreshChatMessageList();
        recyclerViewVertical.ScrollToCell(index, recyclerScrollSpeed);
    }

    void Owner_NotificationChangedHandler(ChatEvent.ChatNotificationArgs args)
    {
        if (IsHeld)
            isBehind = true;
        else
            RefreshChatMessageList();
    }

    void RefreshChatMessageList()
    {
        var (wasAtEnd, hasNews, hasOwnNews) = (recyclerViewVertical.IsAtEnd, HasNews, HasOwnNews);
        isBehind = false;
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
            SeeEnd();
        }
        else if (hasNews)
            HandleChatMessage();
    }

    void SeeEnd()
    {
        recyclerViewVertical.ShowNewMessageBadge(false);
        UpdateLastMessageSeen();
    }

    /// <summary>Only who says so sends: a touch elsewhere may be for reading on, and leaves what is still being written.</summary>
    void SendChatMessage()
    {
        chatInputField.Focus(); // for the next line
        var text = chatInputField.Text;
        if (text == "")
            return;
        chatInputField.Text = "";
        owner.SendChatMessage(text, withPostCaching: true).LogFailure(this);
    }
}
