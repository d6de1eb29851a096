using System.Net;
using System.Text;

namespace Pellorin.Social;

/// <summary>Members of a tribe ask each other for products, and give them piece by piece.</summary>
public static class DonationRequestManager
{
    public delegate void DonationRequestCollectHandler();

    static DonationRequestManager() => App.Starting += () => (lastDoantionRequestOfCurrentPlayer, OnDonationRequestCollect) = (null, null);

    /// <summary>As it was last seen. It tells when the player may ask again, in whatever tribe he is then.</summary>
    public static DonationRequest? lastDoantionRequestOfCurrentPlayer { get; set; }

    /// <summary>The player has got what was given to him.</summary>
    public static event DonationRequestCollectHandler? OnDonationRequestCollect;

    /// <summary>How many one may ask for: the slower a product is to make, the fewer.</summary>
    public static int CalculateCount(string productionLevel) => productionLevel switch
    {
        "1" => 10,
        "1.2" => 5,
        "1.5" => 3,
        "1.8" => 2,
        _ => 1,
    };

    /// <param name="productionLevel">As the rules answer: they reckon with more digits than people write.</param>
    public static int CalculateCount(Variant productionLevel) => CalculateCount(productionLevel.AsFloat.ToString());

    /// <summary>Asks the tribe for a product.</summary>
    public static async Task SendDonationRequst(Requirement requested)
    {
        var now = TimeManagerCore.UtcNowTimestamp;
        var me = Myself();
        var answer = await Post(AppConfig.DEF_REQUEST_FOR_DONATION, ThriftCodec.ToBytes(new ChatMessageData(me, "", now)
        {
            Id = Guid.NewGuid().ToString(),
            DonationRequest = new((int)requested.product.type, 0, requested.count, now, me),
        }));
        if (answer.response == HttpStatusCode.OK && ThriftCodec.TryRead<ChatMessageData>(answer.data) is { } stored)
        {
            lastDoantionRequestOfCurrentPlayer = stored.DonationRequest;
            AnalyticController.Instance.LogEvent("requestForDonation");
        }
        else
            LogManager.Refuse("donation_request_not_successful");
    }

    /// <summary>Gives one unit, which the caller has taken from the player already.</summary>
    /// <returns>Whether it was taken.</returns>
    public static async Task<bool> SendDonation(ChatMessageData messageData)
    {
        var answer = await Post(AppConfig.DEF_DONATE_ONE_ITEM, ThriftCodec.ToBytes(CreateDonateChatMessage(messageData)));
        if (answer.response != HttpStatusCode.OK)
            return false;
        FireDonateEvent(messageData);
        return true;
    }

    /// <summary>Takes what was given to the player.</summary>
    /// <param name="location">Where it flies from.</param>
    public static async Task TryToCollectDonation(ChatMessageData messageData, Vector3 location)
    {
        var request = messageData.DonationRequest!;
        if (request.IsCollected)
            return;
        if (GUIUtils.IsStorageOverFlow(request.CurrentValue))
        {
            GUIUtils.ShowStorageOverFlowAlert();
            return;
        }
        if (!await SendCollectRequest(request.Id))
        {
            LogManager.Refuse("donation_collect_not_successful");
            return;
        }
        request.IsCollected = true;
        var given = new Requirement(request.Product, lastDoantionRequestOfCurrentPlayer!.CurrentValue); // somebody may have given at the last moment
        SoundManager.instance?.Play("snap", ResourceManager.AudioType.mapElements, 0.8f, stopOtherSounds: true, normalize: true);
        Player.instance!.AddResource(given, Player.ResourceUpdateEvent.Donate, "donateReceive");
        GUIAnimator.AchieveOneByOne(given, location, 1.5f);
    }

    public static async Task<bool> SendCollectRequest(long donationRequestId)
    {
        var answer = await Post(AppConfig.DEF_DONATION_COLLECT_BY_ID, Encoding.UTF8.GetBytes($"donationRequestId={donationRequestId}&"));
        if (answer.response != HttpStatusCode.OK || ThriftCodec.TryRead<DonationRequest>(answer.data) is not { } collected)
            return false;
        lastDoantionRequestOfCurrentPlayer = collected;
        OnDonationRequestCollect.Raise(handler => handler());
        return true;
    }

    static ChatMessageData CreateDonateChatMessage(ChatMessageData messageData) => new(Myself(), "", TimeManagerCore.UtcNowTimestamp)
    {
        Id = Guid.NewGuid().ToString(),
        DonationRequest = messageData.DonationRequest,
    };

    static void FireDonateEvent(ChatMessageData messageData) => ScriptEngine.instance!.FireEvent(new("tribe", null, "OnDonate")
    {
        Arguments =
        {
            ["product"] = new(new Product(messageData.DonationRequest!.Product).name),
            ["count"] = new(1),
        },
    });

    static Task<NetworkResult> Post(string path, byte[] body) => SendRequestWrapper.SendAsync(AppController.instance!.baseURL + path, body,
        Request.RequestType.POST, Request.ContentType.PARAMETERS, reloadOnServerFailure: true, null);

    static PlayerRecord Myself() => new()
    {
        Id = (int)Player.instance!.id, Name = Player.instance.playerName, Level = Player.instance.level,
    };
}
