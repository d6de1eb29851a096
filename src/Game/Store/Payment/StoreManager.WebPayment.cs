using System.Net;

namespace Pellorin.Store;

// Payments on a web page, for markets without an app store that takes the money. The player must enter a mobile number first.
public sealed partial class StoreManager
{
    void startNativePayment(StorePack pack)
    {
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.mobileNumberRequest, new Dictionary<string, object>
        {
            ["title"] = "mobile_number_title", ["message"] = "mobile_number_message",
        });
        popup.OnAccept += (_, _) => Pay(pack).LogFailure(this);
        popup.OnCancel += (_, _) => _navigator.Pop(quick: false);
        popup.OnClosed += MobileNumberPopup_ClosedHandler;
        _networkManager.StartFlushingBatchList();
    }

    Task Pay(StorePack pack)
    {
        Qeltlogger.Log("Mobile number confirmed");
        switch (_appController.market.GetPaymentMethod())
        {
            case PaymentMethod.gateway:
                return PayThroughGateway(pack);
            case PaymentMethod.webView:
                _navigator.Push(Navigator.ScreenType.webview, new(null, new() { ["storePack"] = pack }));
                return Task.CompletedTask;
            default:
                return OpenPaymentPage(pack);
        }
    }

    /// <summary>Starts the payment for a pack through the Parsian bank.</summary>
    /// <remarks>
    /// The game server provides a token for each payment. Unlike the server's own payment page, this request contains the price with its
    /// separators: 12,000 is sent as "12,0000".
    /// </remarks>
    async Task PayThroughGateway(StorePack pack)
    {
        var query = $"type=PEC&amount={Uri.EscapeDataString(pack.displayCost + "0")}&mobileNo={Uri.EscapeDataString(MobileNumberRequestPopup.Number)}";
        var answer = await SendRequestWrapper.SendAsync(_appController.baseURL + "shop/getpurchasetoken?" + query, "",
            Request.RequestType.POST, reloadOnServerFailure: true);
        if (IsDestroyed || answer.response != HttpStatusCode.OK)
            return;
        var token = ThriftCodec.FromBytes<GetPurchaseTokenResult>(answer.data!);
        if (token.Status == 0)
        {
            Qeltlogger.Log($"PEC Purchase -----> Got OrderId: {token.OrderId}");
            Bridge.CallParsianPaymentGateway(pack, token.Token!, token.ExpiresAt ?? "", token.OrderId);
        }
        else
        {
            Qeltlogger.Log($"PEC Purchase -----> GetToken failed with status: {token.Status} | Error: {token.Error}");
            IAB_PurchaseFinishedHandler(new() { response = 1, message = token.Error ?? "" });
        }
    }

    /// <summary>Opens the game server's payment page for a pack in the player's browser.</summary>
    /// <remarks>All game events are sent to the server first, because the player may stay away for a long time.</remarks>
    async Task OpenPaymentPage(StorePack pack)
    {
        try
        {
            await _networkManager.FlushBatchList();
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("FlushBatchList failed before launching ZarinPal page: {0}", error);
        }
        if (!IsDestroyed)
            App.Platform.Device.OpenLink(WebViewManager.GetPurchaseUrl(pack));
    }

    /// <summary>Allows the player to start another purchase when the popup that asks for a mobile number has closed.</summary>
    /// <remarks>The game cannot know whether the player is going to pay, and the player may choose another pack.</remarks>
    static void MobileNumberPopup_ClosedHandler(BasePopup sender, PopupEvent.BasePopupArgs args)
    {
        sender.OnClosed -= MobileNumberPopup_ClosedHandler;
        IsWaiting = false;
    }
}
