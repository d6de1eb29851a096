/*
 * Fills the list with players found by the server, in a round trip from SearchRequest to
 * SearchCallback. SetData starts it with the request for suggestions when ClubScreen selects the
 * tab, and Search starts it with the text that the player enters. Both empty the list, and the
 * callback refills it only if the answer can be read.
 */
using System.Net;

namespace Pellorin.Social;

/// <summary>The tab of the friends' club in which the player searches for other players by name.</summary>
public sealed class DiscoverFriendListView()
    : FriendListView(new(FriendListItemRenderer.Build) { listType = ListCustomFeatures.ListKinds.Tooltip })
{
    /// <summary>
    /// The special search text for which the server suggests players who are not friends yet, instead of searching for a name.
    /// </summary>
    const string RecentPlayers = "recentplayers";

    readonly SearchField input = new();
    // Set with each request, so that SearchCallback can choose between the message for suggestions
    // and the one for name matches.
    bool recentPlayersReqSent;

    public override Type type => Type.discovery;

    public SceneObject Build() => Build(Kit.Field(new("search_player_field"), input));

    public override void SetData()
    {
        input.Clear();
        SearchRequest(RecentPlayers);
    }

    // Empty text sends no request; the old rows go and the guide shows an error.
    public void Search(string text)
    {
        friendsRecycler.ClearData();
        SearchField.Guide(guideMessage, text == "" ? "empty_inputfield_error" : "");
        if (text != "")
            SearchRequest(text);
    }

    protected override void OnStarted()
    {
        input.Changed += text => SearchField.Guide(guideMessage, text == "" ? "" : "search_enter_message");
        input.Searched += Search;
    }

    void SearchRequest(string query)
    {
        recentPlayersReqSent = query == RecentPlayers;
        friendsRecycler.ClearData();
        SetWaitingMode(true);
        SocialRequest.Post(AppConfig.DEF_RELATION_SEARCH_URL, SearchCallback, ("query", query));
    }

    void SearchCallback(NetworkResult result)
    {
        // The answer can arrive after the view has been destroyed.
        if (IsDestroyed)
            return;
        // Waiting ends before the checks, so that a failed request does not leave the tab in
        // waiting mode.
        SetWaitingMode(false);
        if (result.response != HttpStatusCode.OK || ThriftCodec.TryRead<PlayerRecordList>(result.data) is not { Players: var players })
            return;
        if (players.Count == 0)
            SearchField.Guide(guideMessage, "no_one_found_message");
        else if (recentPlayersReqSent)
            SearchField.Guide(guideMessage, "recent_players_search_result_message");
        else
            SearchField.Guide(guideMessage, "search_result_message", players.Count);
        // The relation selects the row's menu in FriendItemButtonListTooltipTrigger, here one
        // without sendGift and removeFriend.
        players.ForEach(player => player.RelationType = (int)PlayerRelation.Type.discoveredFriend);
        Show(players.Where(player => player.Name != _player.playerName));
        GoToTop();
    }
}
