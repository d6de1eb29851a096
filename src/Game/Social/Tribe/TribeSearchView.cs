/*
 * Lists tribes that the server returns, either as suggestions or as matches for a typed text.
 * Activating the tab clears the field and requests suggestions after a short delay, while a
 * submitted text goes through Search. Both paths meet in RequestSearch, whose answer reaches
 * RequestSearch_CallBack and refills the list. TribeScreen passes itself to Build as the list's
 * owner and opens the profile of a selected tribe.
 */
using System.Net;

namespace Pellorin.Social;

/// <summary>The tab in which the player searches for other tribes.</summary>
public sealed class TribeSearchView : TribeBaseView
{
    /// <summary>The special search text for which the server returns suggested tribes, instead of searching for a name.</summary>
    const string RecentTribes = "recenttribes";

    readonly SearchField searchInput = new();
    readonly TextLocalization guideMessage = new();
    readonly SceneObject waitingElement = Kit.Waiting();
    readonly RecyclerVerticalScroll searchRecyclerView = new(TribeListItemRenderer.Build)
    {
        listType = ListCustomFeatures.ListKinds.Tooltip,
    };
    bool recentTribesRequested;

    public override Type type => Type.search;

    /// <summary>
    /// Creates the view of the tab in which the player searches for tribes. The given owner displays the profile of a tribe that the player
    /// selects.
    /// </summary>
    public static SceneObject Build(TribeSearchView view, IRecyclerAware<ListEvent.ListCustomEventArgs> owner)
    {
        view.searchRecyclerView.owner = owner;
        var list = Kit.List(view.searchRecyclerView, new(0, 96) { Columns = 1, Spacing = new(8) });
        list.Add(view.waitingElement);
        return new("SearchTab", Box.Fill())
        {
            view, new Column { Spacing = 12 }, Kit.Field(new("search_tribe_field"), view.searchInput),
            Kit.Paragraph(view.guideMessage, 20), list,
        };
    }

    /// <summary>
    /// TribeScreen calls this for the tab it shows, but this view needs no data because activation
    /// starts its request.
    /// </summary>
    public override void SetData(object? data)
    {
    }

    public void Search(string text)
    {
        // An empty text only changes the message: the earlier results stay and no request is sent.
        SearchField.Guide(guideMessage, text == "" ? "empty_inputfield_error" : "");
        if (text == "")
            return;
        searchRecyclerView.ClearData();
        RequestSearch(text);
    }

    protected override void OnStarted()
    {
        searchInput.Changed += text => SearchField.Guide(guideMessage, text == "" ? "" : "search_enter_message");
        searchInput.Searched += Search;
    }

    protected override void OnActivated()
    {
        searchInput.Clear();
        recentTribesRequested = true;
        Delay(RequestResent, 0.3f);
    }

    /// <summary>
    /// Without this, leaving the tab within 0.3 seconds would still send the request for
    /// suggestions.
    /// </summary>
    protected override void OnDeactivated() => CancelDelay(RequestResent);

    /// <summary>
    /// This is a named method so that CancelDelay can receive the same action as Delay.
    /// </summary>
    void RequestResent() => RequestSearch(RecentTribes);

    void RequestSearch(string query)
    {
        // The callback reads this to choose its message. A player who types "recenttribes" also
        // sets it to true.
        recentTribesRequested = query == RecentTribes;
        waitingElement.Active = true;
        SocialRequest.Post(AppConfig.DEF_TRIBE_SEARCH_URL, RequestSearch_CallBack, ("query", query));
    }

    void RequestSearch_CallBack(NetworkResult result)
    {
        // The view may have been destroyed while the server was answering.
        if (IsDestroyed)
            return;
        waitingElement.Active = false;
        // The body is decoded only if the status is OK, and an undecodable body also counts as a
        // failure.
        if (result.response != HttpStatusCode.OK || ThriftCodec.TryRead<TribeList>(result.data) is not { Tribes: var tribes })
        {
            Qeltlogger.LogInfo("A network error happend and the result is " + result.response);
            return;
        }
        Qeltlogger.LogInfo("Everything went well and the result is " + result.response);
        if (tribes.Count == 0)
            SearchField.Guide(guideMessage, "no_tribes_found_message");
        else
            SearchField.Guide(guideMessage, recentTribesRequested ? "search_recent_tribes_message" : "search_tribe_result_message",
                tribes.Count);
        searchRecyclerView.AddDataToSource(tribes.Where(tribe => !_player.IsItMyTribe(tribe.Id)));
        searchRecyclerView.RefillCells();
    }
}
