using System.Net;
using System.Text;

namespace Pellorin.Social;

/// <summary>Requests products from the members of the player's tribe, and donates products to other members.</summary>
/// <remarks>Each donation is a single item.</remarks>
public static class DonationRequestManager
{
    public delegate void DonationRequestCollectHandler();

    static DonationRequestManager() => App.Starting += () => (lastDoantionRequestOfCurrentPlayer, OnDonationRequestCollect) = (null, null);

    /// <summary>The player's latest request for items from tribe members, as the server last sent it.</summary>
    /// <remarks>It determines when the player can send the next request to the same tribe.</remarks>
    public static DonationRequest? lastDoantionRequestOfCurrentPlayer { get; set; }

    /// <summary>Raised when the player has collected the items that tribe members have donated.</summary>
    public static event DonationRequestCollectHandler? OnDonationRequestCollect;

    /// <summary>
    /// Returns how many items of a product the player can request from the tribe. A higher production level means fewer items.
    /// </summary>
    /// <param name="productionLevel">The production level of the product, such as "1.5".</param>
    public static int CalculateCount(string productionLevel) => productionLevel switch
    {
        "1" => 10,
        "1.2" => 5,
        "1.5" => 3,
        "1.8" => 2,
        _ => 1,
    };

    /// <summary>
    /// Returns how many items of a product the player can request from the tribe. A higher production level means fewer items.
    /// </summary>
    /// <param name="productionLevel">
    /// The production level from the game rules. It is rounded, because the rules calculate with more digits than the list of levels has.
    /// </param>
    public static int CalculateCount(Variant productionLevel) => CalculateCount(productionLevel.AsFloat.ToString());

    /// <summary>Asks the members of the player's tribe to donate the given number of items of a product.</summary>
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

    /// <summary>
    /// Donates one item for the request in the given chat message, and returns whether the server has accepted the donation.
    /// </summary>
    /// <remarks>The caller must already have taken the item from the player.</remarks>
    public static async Task<bool> SendDonation(ChatMessageData messageData)
    {
        var answer = await Post(AppConfig.DEF_DONATE_ONE_ITEM, ThriftCodec.ToBytes(CreateDonateChatMessage(messageData)));
        if (answer.response != HttpStatusCode.OK)
            return false;
        FireDonateEvent(messageData);
        return true;
    }

    /// <summary>Collects the items that tribe members have donated for the player's request in the given chat message.</summary>
    /// <remarks>Shows an alert instead if the warehouse does not have enough space.</remarks>
    /// <param name="location">The position in the window from which the items fly to their counter.</param>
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
        // Use the number from the server's response, because another member may have donated at the last moment.
        var given = new Requirement(request.Product, lastDoantionRequestOfCurrentPlayer!.CurrentValue);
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
