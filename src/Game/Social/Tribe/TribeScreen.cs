using Type = Pellorin.Social.TribeBaseView.Type;

namespace Pellorin.Social;

/// <summary>The screen of the player's tribe, or the screen for joining or founding a tribe if the player has none.</summary>
/// <remarks>A tribe member sees tabs for the chat, the tribe's profile and the search for other tribes.</remarks>
public sealed class TribeScreen : BaseScreen, IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    public enum ScreenState { None, WaitingForData, ReadyToUse }

    readonly ListUI tabButtonsList = new(TribeTabButtonItemRenderer.Build);
    readonly TribeChatView chatView = new();
    readonly MyTribeProfileView profileView = new();
    readonly TribeSearchView searchView = new();
    readonly TribeCreateView createView = new();
    readonly OtherTribeProfileView otherTribeView = new();
    readonly TribeBaseView[] tabViews;
    SceneObject waitObject = null!, tabs = null!;
    Type suggestedTab = Type.none;

    readonly Type[] inTribeTabs = [Type.chat, Type.profile, Type.search], noTribeTabs = [Type.search, Type.create];

    public TribeScreen() => tabViews = [chatView, profileView, searchView, createView, otherTribeView];

    public ScreenState screenState { get; private set; } = ScreenState.WaitingForData;
    public Type currentTab { get; private set; } = Type.none;

    public static SceneObject Build()
    {
        var screen = new TribeScreen();
        return ScreenFrame.Page(screen, new("tribe_screen_title"),
            screen.waitObject = new("Wait", Box.Fill()) { new SceneObject("Icon", new Box(90, 90)) { Kit.Picture("waiting") } },
            screen.tabs = ScreenFrame.Tabbed(screen.tabButtonsList, TribeChatView.Build(screen.chatView),
                MyTribeProfileView.Build(screen.profileView), TribeSearchView.Build(screen.searchView, screen),
                TribeCreateView.Build(screen.createView), OtherTribeProfileView.Build(screen.otherTribeView)));
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        if (_player.tribe is { } tribe)
            tribe.DataChanged += Tribe_DataChangedHandler;
        UpdateView(); // The tribe may have changed while the screen was closed.
    }

    /// <summary>Opens the tab of the tribe screen with the number that the arguments contain as "selectedTab".</summary>
    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        suggestedTab = args?.payload?.GetValueOrDefault("selectedTab") is { } wish && int.TryParse(wish.ToString(), out var tab)
            ? (Type)tab : Type.none;
        UpdateView();
    }

    /// <summary>Scrolls the tribe's chat to the first message that the player has not seen.</summary>
    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        if (currentTab == Type.chat)
            chatView.chatBox.ScrollToLastSeen();
    }

    public override void Closed()
    {
        base.Closed();
        if (_player.tribe is { } tribe)
            tribe.DataChanged -= Tribe_DataChangedHandler;
        currentTab = Type.none;
        // Messages that have arrived while another tab was open are still unread.
        TribeChatController.instance!.UpdateNotificationBadge();
    }

    protected override Task OnCreated()
    {
        otherTribeView.OnBackButtonClicked += () => SetSelectedTab(Type.search, null);
        tabButtonsList.Change += (_, args) => SetSelectedTab((Type)args.selectedItem!, null);
        return base.OnCreated();
    }

    /// <summary>Opens the profile of the tribe that the player has chosen in the search results.</summary>
    public void OnClickEventCalled(ListEvent.ListCustomEventArgs args)
    {
        if (args is { data: not null, selectedItem: Type kind and not Type.none } && opened)
            SetSelectedTab(kind, args.data);
    }

    void Tribe_DataChangedHandler(Tribe sender) => UpdateView();

    void UpdateView()
    {
        screenState = _player.tribe?.IsTribeDataCatched() == true ? ScreenState.ReadyToUse : ScreenState.WaitingForData;
        var isReady = screenState == ScreenState.ReadyToUse;
        var kinds = !isReady ? [] : _player.hasTribe ? inTribeTabs : noTribeTabs;
        waitObject.Active = !isReady;
        tabs.Active = isReady;
        if (!isReady)
            return;
        if (tabButtonsList.data?.Count != kinds.Length)
            // The player has just joined or left a tribe. Without a current tab, the first of the new tabs opens.
            (tabButtonsList.data, currentTab) = ([.. kinds.Cast<object>()], Type.none);
        else if (currentTab != Type.none && suggestedTab == Type.none)
            return; // The views update themselves when the tribe changes.
        SetSelectedTab(kinds.Contains(suggestedTab) ? suggestedTab : kinds.Contains(currentTab) ? currentTab : kinds[0], null);
    }

    void SetSelectedTab(Type kind, object? data)
    {
        foreach (var view in tabViews)
            view.SceneObject.Active = view.type == kind;
        tabViews.First(view => view.type == kind).SetData(data);
        (currentTab, suggestedTab) = (kind, Type.none);
        tabButtonsList.selectedItem = kind == Type.tribeProfileView ? Type.search : kind;
    }
}
