using System.Net;
using System.Text;
using System.Text.Json;

namespace Pellorin.Store;

/// <summary>
/// The store of a game that plays against its own server: a dialog asks whether to pay. The server remembers what was paid, as
/// a real store does, until it is consumed.
/// </summary>
sealed class LocalBilling(IAB iab) : IBillingPlugin
{
    // what stores answer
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

    /// <param name="sku">What is to be paid.</param>
    /// <param name="answer">Gets 0 and a receipt, or a failure.</param>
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
            ["messageArgs"] = new object[] { Localization.instance!.GetString("shop_" + sku), PurchaseManager.instance.WritePrice(pack) },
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

    /// <returns>Null if there is no good answer.</returns>
    public static async Task<string?> Ask(string path, string name = "", string value = "")
    {
        try
        {
            var result = await SendRequestWrapper.SendAsync(AppController.instance!.baseURL + path,
                Toolbox.ConvertDicToKeyValueStringWithEscape(new() { [name] = value }), Request.RequestType.POST, reloadOnServerFailure: false);
            return result.response == HttpStatusCode.OK ? Encoding.UTF8.GetString(result.data ?? []) : null;
        }
        catch (NetworkRequestException)
        {
            return null;
        }
    }

    public static void Start(Func<Task> work) => work().LogFailure(nameof(LocalBilling));
}
