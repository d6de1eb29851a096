using System.Net;
using System.Text;
using System.Text.Json;

namespace Pellorin.Store;

/// <summary>Simulates an app store when the game plays against the local server.</summary>
/// <remarks>
/// A dialog asks the player whether to pay. As with a real store, the server remembers a paid purchase until the game reports that the
/// player has received it.
/// </remarks>
sealed class LocalBilling(IAB iab) : IBillingPlugin
{
    // The response codes of app stores.
    public const int Canceled = 1, Failed = 6;

    public void Init(AndroidServiceBindData store) => Start(async () =>
    {
        await Task.Delay(TimeSpan.FromSeconds(0.1), App.Clock);
        iab.OnInit(JsonSerializer.Serialize(new IABResult()));
    });

    public void LaunchPurchase(string sku, string itemType) => AskToPay(sku, (response, receipt) => iab.OnPurchaseFinished(
        Write(sku, response, response switch { 0 => "", Canceled => "User canceled", _ => "billing_failed" }, receipt)));

    public void Consume(string sku) => Start(async () =>
    {
        var isDone = await Ask("billing/consume", "sku", sku) != null;
        iab.OnConsumeFinished(Write(sku, isDone ? 0 : Failed, ""));
    });

    public void QueryInventory() => Start(async () =>
        iab.OnQueryInventoryFinished(await Ask("billing/owned") ?? JsonSerializer.Serialize(new IABResult { response = Failed })));

    /// <summary>
    /// Asks the player in a dialog whether to pay for a pack, and passes a response code (0 for success) and the receipt to
    /// <paramref name="answer"/>.
    /// </summary>
    public static void AskToPay(string sku, Action<int, string> answer) => Start(async () =>
    {
        if (await Ask("billing/order", "sku", sku) is not { } receipt)
        {
            answer(Failed, "");
            return;
        }
        var pack = PurchaseManager.instance!.Find(sku)!;
        var dialog = (ConfirmListPopup)PopupManager.instance!.Add(PopupManager.PopupType.confirmList2, new Dictionary<string, object>
        {
            ["title"] = "billing_title",
            ["message"] = "billing_message",
            ["messageArgs"] = new object[] { Localization.instance!.GetString("shop_" + sku), PurchaseManager.instance.FormatPrice(pack) },
            ["buttons"] = new List<string> { "billing_pay_button", "billing_fail_button" },
        });
        dialog.OnCancel += (_, _) => answer(Canceled, "");
        dialog.OnAccept += (_, args) => Start(async () =>
        {
            var isPaid = args.payload!["selectedIndex"] is 0 && await Ask("billing/pay", "receipt", receipt) != null;
            answer(isPaid ? 0 : Failed, receipt);
        });
    });

    static string Write(string sku, int response, string message, string receipt = "") => JsonSerializer.Serialize(
        new IABPurchaseResult { response = response, message = message, data = new() { productId = sku, purchaseToken = receipt } });

    /// <summary>Sends a request about purchases to the local server, and returns the response or null if the request has failed.</summary>
    public static async Task<string?> Ask(string path, string name = "", string value = "")
    {
        try
        {
            var result = await SendRequestWrapper.SendAsync(AppController.instance!.baseURL + path,
                Toolbox.ConvertDicToKeyValueStringWithEscape(new() { [name] = value }), Request.RequestType.POST,
                reloadOnServerFailure: false);
            return result.response == HttpStatusCode.OK ? Encoding.UTF8.GetString(result.data ?? []) : null;
        }
        catch (NetworkRequestException)
        {
            return null;
        }
    }

    public static void Start(Func<Task> work) => work().LogFailure(nameof(LocalBilling));
}
