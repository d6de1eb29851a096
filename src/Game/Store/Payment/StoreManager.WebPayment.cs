using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Ui;

namespace Pellorin.Store;

// Where no store takes the money, a page of the server does. It asks for a mobile number first.
public sealed partial class StoreManager
{
    /// <summary>The server's payment page for a pack.</summary>
    public static string GetPurchaseUrl(StorePack pack)
    {
        (string Name, string Value)[] parameters =
        [
            ("playerId", _player.id.ToString()),
            ("amount", pack.cost.count + "0"), // the bank counts in a tenth of the catalogue's currency
            ("package", pack.key),
            ("mobileNo", MobileNumberRequestPopup.Number),
            ("market", _appController.market.ToString()),
            ("version", _appController.bundleVersion),
            ("timezone", AppConfig.GetTimeZoneStandardName()),
        ];
        return $"{_appController.baseURL}shop/startwebpayment?"
            + string.Join('&', parameters.Select(parameter => $"{parameter.Name}={Uri.EscapeDataString(parameter.Value)}"));
    }

    void startNativePayment(StorePack pack)
    {
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.mobileNumberRequest, new Dictionary<string, object>
        {
            ["title"] = "mobile_number_title", ["message"] = "mobile_number_message",
        });
        popup.OnAccept += (_, _) => OpenPaymentPage(pack).LogFailure(this);
        popup.OnClosed += MobileNumberPopup_ClosedHandler;
        _networkManager.StartFlushingBatchList();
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
            App.Platform.Device.OpenLink(GetPurchaseUrl(pack));
    }

    /// <summary>However it was closed: nobody knows whether he will pay, and he may choose another pack.</summary>
    static void MobileNumberPopup_ClosedHandler(BasePopup sender, PopupEvent.BasePopupArgs args)
    {
        sender.OnClosed -= MobileNumberPopup_ClosedHandler;
        IsWaiting = false;
    }
}
