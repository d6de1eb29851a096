using System.Net;

namespace Pellorin.Social;

/// <summary>The player's own tribe. The game rules read its level from this object to calculate the price of an upgrade.</summary>
public sealed class Tribe : IContext
{
    public delegate void TribeDataChanged(Tribe sender);

    /// <summary>The role of a player in a tribe. The values are those of <see cref="PlayerRecord.TribeRole"/>.</summary>
    public enum TribeRole { NONE, MEMBER, ELDER, CREATOR }

    /// <summary>Who can join a tribe. The values are those of <see cref="TribeData.Status"/>.</summary>
    public enum TribeStatus { OPEN, INVITE_ONLY, CLOSE }

    public enum DataState { None, NotInitialized, Initialized }

    /// <summary>The minimum number of seconds between two requests for the tribe's data.</summary>
    /// <remarks>Applies to the requests after a reported change.</remarks>
    const int tribeDataRequestDelay = 2;

    readonly Context context;
    readonly ThrottledRequest news;
    bool isLeaving;

    /// <summary>The number of times that the player has left a tribe since the game was loaded.</summary>
    /// <remarks>If the number changes during a request, the response is about the previous tribe and must be ignored.</remarks>
    int leaveCount;

    public Tribe()
    {
        context = new Context(this);
        news = new(tribeDataRequestDelay, RequestTribeData);
        RequestTribeData();
    }

    /// <summary>Whether the server has sent the data of the player's tribe, or has responded that the player has none.</summary>
    public DataState tribeDataState { get; private set; } = DataState.NotInitialized;

    /// <summary>The data of the player's tribe, or null if the player has none or the server has not answered yet.</summary>
    public TribeData? tribeData { get; internal set; }

    public int level
    {
        get => tribeData?.Level ?? 0;
        set => tribeData?.Level = value;
    }

    /// <summary>The player's level at which tribes become available.</summary>
    public int unlockLevel { get => field == 0 ? field = Ask("@unlockLevel", new("tribe")) : field; }

    /// <summary>
    /// Raised when the server has sent the data of the player's tribe or has responded that the player has no tribe, and when the player
    /// has left the tribe or was removed from it.
    /// </summary>
    public event TribeDataChanged? DataChanged;

    /// <summary>Returns the maximum number of members for a tribe of the given level.</summary>
    public static int MaxMemberCount(int tribeLevel) =>
        Ask("@maxMembersLimitByLevel", new("tribe") { Arguments = { ["tribeLevel"] = new(tribeLevel) } });

    public bool IsTribeDataCatched() => tribeDataState == DataState.Initialized;

    public bool CheckMembership(string name) => tribeData?.Members.Exists(member => member.Name == name) == true;

    /// <summary>Requests the current data of the player's tribe from the server.</summary>
    /// <remarks>The response is ignored if the player has left the tribe since the request.</remarks>
    public void RequestTribeData()
    {
        var before = leaveCount;
        SendRequestWrapper.Send(AppController.instance!.baseURL + AppConfig.DEF_GET_TRIBE_URL, "", result =>
        {
            if (!isLeaving && before == leaveCount)
                RequestTribeData_CallBack(result);
        }, Request.RequestType.POST, reloadOnServerFailure: true);
    }

    /// <summary>Requests the current data of the player's tribe from the server, with a minimum pause between two requests.</summary>
    /// <remarks>Meant for reported changes, because several changes in quick succession cause only a few requests.</remarks>
    public void ScheduleTribeDataRequest() => news.Ask();

    /// <summary>
    /// Stores new data of the player's tribe from the server, for example after the player has founded or joined a tribe.
    /// </summary>
    public void Take(TribeData data)
    {
        (tribeData, tribeDataState) = (data, DataState.Initialized);
        FireDataChanged();
    }

    /// <summary>Removes the player from the tribe, and waits for the server's response.</summary>
    /// <remarks>
    /// The tribe's data is deleted whatever the server responds. Other responses about the tribe are ignored until then, because they
    /// would make the game report that another member has removed the player.
    /// </remarks>
    public async Task Leave()
    {
        isLeaving = true;
        var answer = new TaskCompletionSource();
        SocialRequest.Post(AppConfig.DEF_KICK_FROM_TRIBE, _ => answer.SetResult(),
            (AppConfig.DEF_TARGET_PLAYER_ID, Player.instance!.id.ToString()));
        try
        {
            await Forget();
            DonationRequestManager.lastDoantionRequestOfCurrentPlayer = null;
            await answer.Task; // Until this response, the server may still return the player as a member.
        }
        finally
        {
            isLeaving = false;
            leaveCount++;
        }
    }

    /// <summary>Deletes the data of the tribe after the player has left it or was removed from it.</summary>
    public void RemoveTribeData()
    {
        tribeData = null;
        FireDataChanged();
    }

    public void FireDataChanged() => DataChanged.Raise(handler => handler(this));

    public Variant getVariable(string name) => context.getVariable(name);

    public void setVariable(string name, Variant value) => context.setVariable(name, value);

    static int Ask(string attribute, Scripting.ExecutionContext context) => ScriptEngine.instance!.GetVariable(attribute, context).AsInt;

    void RequestTribeData_CallBack(NetworkResult result)
    {
        if (Player.instance?.tribe is { } present && present != this)
            return; // The game has reloaded since the request, so this object is no longer in use.
        tribeDataState = DataState.Initialized;
        if (result.response == HttpStatusCode.OK)
            tribeData = ThriftCodec.TryRead<TribeData>(result.data) ?? tribeData;
        else if (result.response != HttpStatusCode.NotFound)
            return;
        else if (tribeData is { } lost)
        {
            ShowRemovalNotice(lost.Name);
            Forget().LogFailure(this);
            return;
        }
        FireDataChanged();
    }

    async Task Forget()
    {
        await TribeChatController.instance!.UnsubscribeFromChat();
        UserPrefs.DeleteKey(UserPrefs.prefKey.last_seen_chat_message_id);
        RemoveTribeData();
    }

    static void ShowRemovalNotice(string tribeName)
    {
        var popup = PopupManager.instance!.AddNotice("button_text_kickFromTribe", "you_are_kicked_from_tribe", "ok_button",
            tribeName.AsName());
        popup.OnAccept += (_, _) =>
        {
            if (Navigator.instance!.GetLastScreenType() == Navigator.ScreenType.tribe)
                Navigator.instance.Pop(quick: false);
        };
    }
}
