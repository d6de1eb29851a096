using System.Net;

namespace Pellorin.Store;

// Where no store takes the money, a page of the server does. It asks for a mobile number first.
public sealed partial class StoreManager
{
    void startNativePayment(StorePack pack)
    {
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.mobileNumberRequest, new Dictionary<string, object>
        {
            ["title"] = "mobile_number_title", ["message"] = "mobile_number_message",
        });
        popup.OnAccept += (_, _) => Pay(pack).LogFailure(this);
        popup.OnClosed += MobileNumberPopup_ClosedHandler;
        _networkManager.StartFlushingBatchList();
    }

    Task Pay(StorePack pack)
    {
        switch (_appController.market.GetRoad())
        {
            case PaymentRoad.gateway:
                return PayThroughGateway(pack);
            case PaymentRoad.webView:
                _navigator.Push(Navigator.ScreenType.webview, new(null, new() { ["storePack"] = pack }));
                return Task.CompletedTask;
            default:
                return OpenPaymentPage(pack);
        }
    }

    /// <summary>
    /// The bank wants a token of the game server. Unlike the payment page, that takes the price with its separators: 12,000 as "12,0000".
    /// </summary>
    async Task PayThroughGateway(StorePack pack)
    {
        var query = $"type=PEC&amount={Uri.EscapeDataString(pack.displayCost + "0")}&mobileNo={Uri.EscapeDataString(MobileNumberRequestPopup.Number)}";
        var answer = await SendRequestWrapper.SendAsync(_appController.baseURL + "shop/getpurchasetoken?" + query, "",
            Request.RequestType.POST, reloadOnServerFailure: true);
        if (IsDestroyed || answer.response != HttpStatusCode.OK)
            return;
        var token = ThriftCodec.FromBytes<GetPurchaseTokenResult>(answer.data!);
        if (token.Status == 0)
            Bridge.CallParsianPaymentGateway(pack, token.Token!, token.ExpiresAt ?? "", token.OrderId);
        else
            IAB_PurchaseFinishedHandler(new() { response = 1, message = token.Error ?? "" });
    }

    /// <summary>The player may be gone for long: all that he did goes to the server first.</summary>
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

    /// <summary>However it was closed: nobody knows whether he will pay, and he may choose another pack.</summary>
    static void MobileNumberPopup_ClosedHandler(BasePopup sender, PopupEvent.BasePopupArgs args)
    {
        sender.OnClosed -= MobileNumberPopup_ClosedHandler;
        IsWaiting = false;
    }
}
