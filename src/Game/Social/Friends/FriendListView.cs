namespace Pellorin.Social;

/// <summary>The base class for the tabs of the friends' club.</summary>
public abstract class FriendListView(RecyclerVerticalScroll friendsRecycler) : DravelObject
{
    public enum Type { none = -1, allFriends, invitedFriends, discovery }

    bool _waiting;

    public abstract Type type { get; }

    protected RecyclerVerticalScroll friendsRecycler { get; } = friendsRecycler;
    protected TextLocalization guideMessage { get; } = new();
    protected SceneObject waitingElement { get; } = Kit.Waiting();

    protected Club? club => field.Alive() ?? (field = _sceneManager.mapElements.Get<Club>(MapElement.Type.club));

    /// <summary>Updates the content of the tab, when the player selects the tab or its data has changed.</summary>
    public abstract void SetData();

    public void SetWaitingMode(bool value)
    {
        if (_waiting == value)
            return;
        waitingElement.Active = _waiting = value;
    }

    /// <summary>Creates the view of the tab, with the given parts above the list of players.</summary>
    protected SceneObject Build(params SceneObject[] head)
    {
        var view = new SceneObject(GetType().Name, Box.Fill()) { this, new Column { Spacing = 12 } };
        foreach (var part in head)
            view.Add(part);
        view.Add(Kit.Paragraph(guideMessage, 20));
        var list = Kit.List(friendsRecycler, new(0, 84) { Columns = 1, Spacing = new(8) });
        list.Add(waitingElement);
        view.Add(list);
        return view;
    }

    public void GoToTop() => friendsRecycler.GoToTop();

    /// <summary>Displays the given players at the current scroll position.</summary>
    protected void Show(IEnumerable<object> rows)
    {
        friendsRecycler.AddDataToSource(rows);
        friendsRecycler.RefreshCells();
    }

    /// <summary>Whether the given player name belongs to the game's developers, whose account is hidden in the lists of friends.</summary>
    protected static bool IsSuperUser(string name) => name == "Super-User";
}
