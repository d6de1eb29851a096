namespace Pellorin.Social;

/// <summary>
/// The screen of the friends' club, with tabs for the players whom the player has invited, for friends, and for the search for other
/// players.
/// </summary>
public sealed class ClubScreen : MapElementScreen
{
    readonly ListUI tabButtonsList = new(ClubTabButtonItemRenderer.Build);
    readonly FriendListView[] listsView;
    FriendListView.Type selectedTab = FriendListView.Type.none;

    public ClubScreen() => listsView = [new InvitedFriendListView(), new AllFriendListView(), new DiscoverFriendListView()];

    public static SceneObject Build()
    {
        var screen = new ClubScreen();
        return ScreenFrame.Page(screen, new("club"), ScreenFrame.Tabbed(screen.tabButtonsList,
            ((InvitedFriendListView)screen.listsView[0]).Build(), ((AllFriendListView)screen.listsView[1]).Build(),
            ((DiscoverFriendListView)screen.listsView[2]).Build()));
    }

    /// <summary>
    /// Opens the tab with the number that the arguments contain as "selectedTab", or the last open tab if there is no such number.
    /// </summary>
    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        // Request new data, because the friends may have made progress since the last update.
        _sceneManager.mapElements.Get<Club>(MapElement.Type.club)?.InvokeUpdateData();
        var wish = int.TryParse(args?.payload?.GetValueOrDefault("selectedTab")?.ToString(), out var tab)
            ? (FriendListView.Type)tab : FriendListView.Type.none;
        SetSelctedTab(listsView.Any(view => view.type == wish) ? wish
            : selectedTab == FriendListView.Type.none ? FriendListView.Type.allFriends : selectedTab);
    }

    public void SetSelctedTab(FriendListView.Type type)
    {
        if (type == FriendListView.Type.none)
            return;
        selectedTab = type;
        foreach (var view in listsView)
            view.SceneObject.Active = view.type == type;
        var selected = listsView.First(view => view.type == type);
        selected.SetData();
        selected.GoToTop();
        tabButtonsList.selectedItem = type;
    }

    protected override Task OnCreated()
    {
        tabButtonsList.data = [.. listsView.Select(view => (object)view.type)];
        tabButtonsList.Change += (_, args) => SetSelctedTab((FriendListView.Type)args.selectedItem!);
        return base.OnCreated();
    }
}
