namespace Pellorin.Social;

/// <summary>The screen with the messages that other players and the server have sent to the player, newest first.</summary>
/// <remarks>The messages are loaded and kept by <see cref="InboxIndicator"/>, the button that opens this screen.</remarks>
public sealed partial class InboxScreen : BaseScreen, IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    readonly RecyclerVerticalScroll recyclerView =
        new(InboxItemRenderer.Build) { listType = ListCustomFeatures.ListKinds.ButtonEvent };

    SceneObject inboxEmptyText = null!;

    static List<InboxMessage> messages => InboxIndicator.instance?.messages ?? [];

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
        RefreshList();
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        MarkRead();
    }

    /// <summary>Displays the current messages, from the newest one.</summary>
    public void RefreshList()
    {
        var items = new List<object>(messages);
        if (TakeAdvert() is { } advert)
            items.Insert(Math.Min(1, items.Count), advert);
        // This line must come before the list is filled, because the text for an empty inbox changes the height of the list.
        inboxEmptyText.Active = messages.Count == 0;
        recyclerView.AddDataToSource(items);
        recyclerView.RefillCells();
    }

    /// <summary>
    /// Removes a message from the inbox. If <paramref name="addedToExcludes"/> is true, the message stays hidden even if the server sends
    /// it again.
    /// </summary>
    public void RemoveItem(InboxMessage item, bool addedToExcludes = false)
    {
        InboxIndicator.instance?.Remove(item);
        if (addedToExcludes)
            UserPrefs.SetString(UserPrefs.prefKey.excluded_messages,
                UserPrefs.GetString(UserPrefs.prefKey.excluded_messages) + $"<{item.Id}>");
        RefreshList();
    }

    static void MarkRead()
    {
        var newest = messages.Select(message => message.CreatedAt).DefaultIfEmpty().Max();
        if (UserPrefs.GetInt(UserPrefs.prefKey.last_inbox_read_at, 0) >= newest)
            return;
        UserPrefs.SetInt(UserPrefs.prefKey.last_inbox_read_at, newest);
        InboxIndicator.instance!.RefreshBadge();
    }

    /// <summary>
    /// Returns an advert to show between the messages, or null if no advert is available or the advert is for a competing game.
    /// </summary>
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
