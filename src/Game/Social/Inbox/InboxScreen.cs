namespace Pellorin.Social;

/// <summary>What others want of the player, the newest first. The button that leads here keeps the messages.</summary>
public sealed partial class InboxScreen : BaseScreen, IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    readonly RecyclerVerticalScroll recyclerView =
        new(InboxItemRenderer.Build) { listType = ListCustomFeatures.ListKinds.ButtonEvent };

    SceneObject inboxEmptyText = null!;

    /// <summary>As they were when it opened: nothing moves under the finger. What comes meanwhile shows the next time.</summary>
    List<InboxMessage> messages = [];

    public static SceneObject Build()
    {
        var screen = new InboxScreen();
        return ScreenFrame.Page(screen, new("inbox_title"),
            screen.inboxEmptyText = new("Empty", Box.Top()) { new Column(), Kit.Nothing(new("inbox_empty")) },
            Kit.List(screen.recyclerView, new(0, 128) { Columns = 1, Spacing = new(8) }));
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        recyclerView.owner = this;
        messages = [.. InboxIndicator.instance?.messages ?? []];
        RefreshList();
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        MarkRead();
    }

    public void RefreshList()
    {
        FillList();
        recyclerView.RefillCells();
    }

    /// <param name="item">The message.</param>
    /// <param name="addedToExcludes">It stays away, whatever the server says.</param>
    public void RemoveItem(InboxMessage item, bool addedToExcludes = false)
    {
        messages.Remove(item);
        InboxIndicator.instance?.Remove(item);
        if (addedToExcludes)
            UserPrefs.SetString(UserPrefs.prefKey.excluded_messages, UserPrefs.GetString(UserPrefs.prefKey.excluded_messages) + $"<{item.Id}>");
        FillList();
        recyclerView.RefreshCells(); // the reader stays where he is
    }

    void FillList()
    {
        var items = new List<object>(messages);
        if (TakeAdvert() is { } advert)
            items.Insert(Math.Min(1, items.Count), advert);
        inboxEmptyText.Active = messages.Count == 0; // first: the list gets its room
        recyclerView.AddDataToSource(items);
    }

    void MarkRead()
    {
        var newest = messages.Select(message => message.CreatedAt).DefaultIfEmpty().Max();
        if (UserPrefs.GetInt(UserPrefs.prefKey.last_inbox_read_at, 0) >= newest)
            return;
        UserPrefs.SetInt(UserPrefs.prefKey.last_inbox_read_at, newest);
        InboxIndicator.instance!.RefreshBadge();
    }

    /// <summary>None of a competitor's.</summary>
    static NativeAdDataWrapper? TakeAdvert()
    {
        if (!_adsManager.IsNativeBannerAdAvailable() || _adsManager.GetNativeBannerAd() is not { } advert)
            return null;
        if (!Toolbox.OpponentsKeywordsFilterForAds.Any(word => advert.title.Contains(word) || advert.description.Contains(word)))
            return advert;
        Core.Qeltlogger.LogInfo("Native Ads: Native Ad belongs to a competitor. Discarded. title was: " + advert.title);
        return null;
    }
}
