using System.Net;
using System.Text;
using System.Text.Json;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Protocol;
using Pellorin.Ui;

namespace Pellorin.Store;

/// <summary>
/// The store of a game that plays against its own server: a dialog asks whether to pay. The server remembers what was paid, as
/// a real store does, until it is consumed.
/// </summary>
sealed class LocalBilling(IAB iab) : IBillingPlugin
{
    // what stores answer
    const int Canceled = 1, Failed = 6;

    public void Init(AndroidServiceBindData store) => Start(async () =>
    {
        await Task.Delay(TimeSpan.FromSeconds(0.1), App.Clock);
        iab.OnInit(JsonSerializer.Serialize(new IABResult()));
    });

    public void LaunchPurchase(string sku, string itemType) => Start(async () =>
    {
        if (await Ask("billing/order", "sku", sku) is not { } receipt)
        {
            Finish(sku, Failed, "billing_failed");
            return;
        }
        var pack = PurchaseManager.instance!.Find(sku)!;
        var dialog = (ConfirmListPopup)PopupManager.instance!.Add(PopupManager.PopupType.confirmList2, new Dictionary<string, object>
        {
            ["title"] = "billing_title",
            ["message"] = "billing_message",
            ["messageArgs"] = new object[]
            {
                Localization.instance!.GetString("shop_" + sku), $"{pack.displayCost} {PurchaseManager.instance.currentCurrency}",
            },
            ["buttons"] = new List<string> { "billing_pay_button", "billing_fail_button" },
        });
        dialog.OnCancel += (_, _) => Finish(sku, Canceled, "User canceled");
        dialog.OnAccept += (_, args) => Start(async () =>
        {
            if (args.payload!["selectedIndex"] is 0 && await Ask("billing/pay", "receipt", receipt) != null)
                Finish(sku, 0, "", receipt);
            else
                Finish(sku, Failed, "billing_failed");
        });
    });

    public void Consume(string sku) => Start(async () =>
    {
        var isDone = await Ask("billing/consume", "sku", sku) != null;
        iab.OnConsumeFinished(Write(sku, isDone ? 0 : Failed, ""));
    });

    public void QueryInventory() => Start(async () =>
        iab.OnQueryInventoryFinished(await Ask("billing/owned") ?? JsonSerializer.Serialize(new IABResult { response = Failed })));

    void Finish(string sku, int response, string message, string receipt = "") =>
        iab.OnPurchaseFinished(Write(sku, response, message, receipt));

    static string Write(string sku, int response, string message, string receipt = "") => JsonSerializer.Serialize(
        new IABPurchaseResult { response = response, message = message, data = new() { productId = sku, purchaseToken = receipt } });

    /// <returns>Null if there is no good answer.</returns>
    static async Task<string?> Ask(string path, string name = "", string value = "")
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

    void Start(Func<Task> work) => work().LogFailure(nameof(LocalBilling));
}
