namespace Pellorin.Social;

/// <summary>The tab of the friends' club with a list of the player and all friends, which the player can sort by each column.</summary>
public sealed class AllFriendListView()
    : FriendListView(new(SortableFriendListItemRenderer.Build) { listType = ListCustomFeatures.ListKinds.Tooltip }),
        IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    readonly FriendListGroupHeader groupHeader = new();
    FriendMeasure.Category category = FriendMeasure.Category.xp;
    bool ascend = true;

    public override Type type => Type.allFriends;

    public SceneObject Build() => Build(FriendListGroupHeader.Build(groupHeader));

    public override void SetData()
    {
        SetWaitingMode(club?.HasData != true);
        ShowFriends();
    }

    /// <summary>
    /// Sorts the list of friends by the given column. If <paramref name="ascend"/> is true, the highest value comes first.
    /// </summary>
    public void ChangeCategory(FriendMeasure.Category newCategory, bool ascend)
    {
        (category, this.ascend) = (newCategory, ascend);
        ShowFriends();
        GoToTop();
    }

    /// <summary>Removes the friend whom the player has selected in the list, after the player has confirmed it.</summary>
    public void OnClickEventCalled(ListEvent.ListCustomEventArgs args)
    {
        if (args.data is not PlayerRecord friend)
            return;
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.simpleConfirm, new Dictionary<string, object>
        {
            ["title"] = "remove_friend_confirm_popup_header",
            ["message"] = "remove_friend_confirm_popup_message",
            ["message_args"] = new object[] { friend.Name.AsName() },
            ["payload"] = new Dictionary<string, object> { ["player"] = friend },
        });
        popup.OnAccept += (_, _) =>
        {
            SocialRequest.Post(AppConfig.DEF_REMOVE_INVITATION_URL, null, (AppConfig.DEF_FIREND_PLAYER_ID, friend.Id.ToString()));
            club?.friends.RemoveAll(other => other.Id == friend.Id);
            ShowFriends();
            GoToTop();
        };
    }

    protected override Task OnCreated()
    {
        groupHeader.ChangeMeasure += args => ChangeCategory(args.category, args.ascend);
        friendsRecycler.owner = this;
        return base.OnCreated();
    }

    protected override void OnActivated() => club?.DataUpdate += Club_DataUpdate;

    protected override void OnDeactivated() => club?.DataUpdate -= Club_DataUpdate;

    void Club_DataUpdate(Club sender) => SetData();

    void ShowFriends()
    {
        if (club == null)
            return;
        SortableFriendListItemRenderer.GIVERS_OPPORTUNITY = club.GetVariable("giversDisplayOpportunity").AsInt;
        // The server's data about the player is older than the current progress.
        if (club.friends.Find(friend => friend.Id == _player.id) is { } me)
            (me.Level, me.Score, me.OrderCount) = (_player.level, _player.xp, _player.metadata.totalDeliveredOrders);
        Func<PlayerRecord, int> measure = category switch
        {
            FriendMeasure.Category.givers => friend => friend.LastGiftReceivedAt,
            FriendMeasure.Category.order => friend => friend.OrderCount,
            _ => friend => friend.Score,
        };
        List<PlayerRecord> sorted = [.. club.friends.OrderByDescending(measure)];
        if (!ascend)
            sorted.Reverse();
        var rows = sorted.FindAll(friend => !IsSuperUser(friend.Name)
            && (category != FriendMeasure.Category.givers || friend.Name != _player.playerName));
        rows.ForEach(friend => friend.RelationType = (int)PlayerRelation.Type.friend);
        Show(rows);
        var isAlone = club.HasData && rows.TrueForAll(friend => friend.Id == _player.id);
        guideMessage.SetText(true, isAlone ? "no_friends_yet" : "");
    }
}
