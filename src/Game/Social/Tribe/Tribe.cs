using System.Net;

namespace Pellorin.Social;

/// <summary>The player's own tribe. The rules read it as "_player.tribe".</summary>
public sealed class Tribe : IContext
{
    public delegate void TribeDataChanged(Tribe sender);

    /// <summary>As <see cref="PlayerRecord.TribeRole"/> says.</summary>
    public enum TribeRole { NONE, MEMBER, ELDER, CREATOR }

    /// <summary>As <see cref="TribeData.Status"/> says.</summary>
    public enum TribeStatus { OPEN, INVITE_ONLY, CLOSE }

    public enum DataState { None, NotInitialized, Initialized }

    /// <summary>Seconds between two requests after news of a change.</summary>
    const int tribeDataRequestDelay = 2;

    readonly Context context;
    readonly PacedRequest news;
    bool isLeaving;

    /// <summary>How often he has left: what was asked before tells of a tribe that is no longer his.</summary>
    int departures;

    public Tribe()
    {
        context = new Context(this);
        news = new(tribeDataRequestDelay, RequestTribeData);
        RequestTribeData();
    }

    /// <summary>Whether the server has told of the player's tribe, or that he has none.</summary>
    public DataState tribeDataState { get; private set; } = DataState.NotInitialized;

    /// <summary>Absent while the player has no tribe.</summary>
    public TribeData? tribeData { get; internal set; }

    public int level
    {
        get => tribeData?.Level ?? 0;
        set => tribeData?.Level = value;
    }

    /// <summary>The player's level from which on there are tribes.</summary>
    public int unlockLevel { get => field == 0 ? field = Ask("@unlockLevel", new("tribe")) : field; }

    /// <summary>Comes with every answer, also when there is no tribe.</summary>
    public event TribeDataChanged? DataChanged;

    /// <summary>Of a tribe of that level.</summary>
    public static int MaxMemberCount(int tribeLevel) =>
        Ask("@maxMembersLimitByLevel", new("tribe") { Arguments = { ["tribeLevel"] = new(tribeLevel) } });

    public bool IsTribeDataCatched() => tribeDataState == DataState.Initialized;

    public bool CheckMembership(string name) => tribeData?.Members.Exists(member => member.Name == name) == true;

    /// <summary>Asks the server for the tribe as it is now. Whoever leaves meanwhile hears no more of it.</summary>
    public void RequestTribeData()
    {
        var before = departures;
        SendRequestWrapper.Send(AppController.instance!.baseURL + AppConfig.DEF_GET_TRIBE_URL, "", result =>
        {
            if (!isLeaving && before == departures)
                RequestTribeData_CallBack(result);
        }, Request.RequestType.POST, reloadOnServerFailure: true);
    }

    /// <summary>Likewise, after news of a change: several of them may come at once.</summary>
    public void ScheduleTribeDataRequest() => news.Ask();

    /// <summary>Takes the tribe as the server has answered with it: founded, joined or changed.</summary>
    public void Take(TribeData data)
    {
        (tribeData, tribeDataState) = (data, DataState.Initialized);
        FireDataChanged();
    }

    /// <summary>The player leaves, whatever the server answers. Nobody need tell him that he is out.</summary>
    public async Task Leave()
    {
        isLeaving = true;
        var answer = new TaskCompletionSource();
        SocialRequest.Post(AppConfig.DEF_KICK_FROM_TRIBE, _ => answer.SetResult(), (AppConfig.DEF_TARGET_PLAYER_ID, Player.instance!.id.ToString()));
        try
        {
            await Forget();
            await answer.Task; // until then the server may still count him in
        }
        finally
        {
            isLeaving = false;
            departures++;
        }
    }

    /// <summary>The player has left.</summary>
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
            return; // of a session that has ended
        tribeDataState = DataState.Initialized;
        if (result.response == HttpStatusCode.OK)
            tribeData = ThriftCodec.TryRead<TribeData>(result.data) ?? tribeData;
        else if (result.response != HttpStatusCode.NotFound)
            return;
        else if (tribeData is { } lost)
        {
            TellOfRemoval(lost.Name);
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

    static void TellOfRemoval(string tribeName)
    {
        var popup = PopupManager.instance!.AddNotice("kicked_from_tribe_title", "you_are_kicked_from_tribe", "ok_button", tribeName.AsName());
        popup.OnAccept += (_, _) =>
        {
            if (Navigator.instance!.GetLastScreenType() == Navigator.ScreenType.tribe)
                Navigator.instance.Pop(quick: false);
        };
    }
}
