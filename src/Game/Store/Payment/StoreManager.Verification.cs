using System.Net;
using System.Text.Json;
using Thrift.Protocol;

namespace Pellorin.Store;

// After a payment the server verifies the receipt, the player receives the items, and the app store closes the purchase.
public sealed partial class StoreManager
{
    /// <summary>The receipt of a payment that the game has sent to the server for verification in this session.</summary>
    sealed class Receipt(string token, string sku, Outcomes? goods, bool isLaunchedHere)
    {
        public string Token => token;
        public string Sku => sku;

        /// <summary>The items that the player has paid for. Null if the store no longer sells the pack.</summary>
        public Outcomes? Goods { get; private set; } = goods;

        /// <summary>Whether the player started this purchase in the current session.</summary>
        /// <remarks>The items of a purchase from an earlier session may already have been added at log-in.</remarks>
        public bool IsFromThisSession => isLaunchedHere;

        public bool IsBeingVerified { get; set; } = true;
        public bool IsGranted { get; set; }

        /// <summary>Sets the number of gems in the purchased pack to the number that the server has really added to the account.</summary>
        /// <remarks>The numbers differ if a sale has started or ended during the payment.</remarks>
        public void SetCreditedGems(int credited)
        {
            if (credited > 0)
                Goods = Goods == null
                    ? null : [.. Goods.Select(item => item.product.type == Resource.Type.gem ? new(item.product, credited) : item)];
        }
    }

    const int MostProcessedRequests = 20;

    /// <summary>The receipts of payments that this session has sent to the server, by receipt and by the key of the pack.</summary>
    /// <remarks>A link can combine any receipt with any pack, so both of them identify an entry.</remarks>
    readonly Dictionary<(string Token, string Sku), Receipt> receipts = [];

    /// <summary>
    /// Sends the receipt of a payment to the server for verification. Returns false if the same receipt is already being verified.
    /// </summary>
    /// <remarks>App stores report receipts repeatedly, and a link can be opened twice.</remarks>
    public bool Verify(string receipt, string sku, string store)
    {
        if (receipts.TryGetValue((receipt, sku), out var known))
        {
            if (known.IsBeingVerified)
                return false;
            known.IsBeingVerified = true;
        }
        else
        {
            var isLaunchedHere = launched.Remove(sku, out var pack);
            receipts[(receipt, sku)] = known = new(receipt, sku, (pack ?? _purchaseManager.Find(sku))?.outcomes, isLaunchedHere);
        }
        IsWaiting = true;
        AskServer(known, store).LogFailure(this);
        return true;
    }

    async Task AskServer(Receipt receipt, string store)
    {
        if (_appController.market.GetPaymentMethod() == PaymentMethod.browser)
            // The player may have continued to play during the payment. Send those events first, because the server's number of gems is
            // later compared with the client's.
            await _networkManager.FlushBatchList();
        if (IsDestroyed)
            return; // The session has ended. The next session asks the server again about this payment.
        AnalyticController.Instance.LogEvent("OnSendForVerification");
        var form = new Dictionary<string, string>
        {
            ["receipt"] = WebUtility.UrlEncode(receipt.Token),
            ["sku"] = WebUtility.UrlEncode(receipt.Sku),
            ["store"] = store == nameof(AppConfig.Market.IA) ? "IranApps" : store,
            ["consume"] = "1",
        };
        var path = _appController.market.GetPaymentMethod() == PaymentMethod.globalStore
            ? AppConfig.DEF_SHOP_GLOBAL_PAYMENT_URL : AppConfig.DEF_SHOP_PAYMENT_URL;
        Qeltlogger.Log($"inside verify, receipt = {Purchase.Hide(receipt.Token)}, shop_payment_URL = {_appController.baseURL + path}");
        SendRequestWrapper.Send(_appController.baseURL + path, Toolbox.ConvertDicToKeyValueString(form),
            result => Verify_ResultHandler(result, receipt, form), Request.RequestType.POST, reloadOnServerFailure: true);
    }

    void Verify_ResultHandler(NetworkResult result, Receipt receipt, Dictionary<string, string> form)
    {
        if (IsDestroyed || result.status == NetworkResult.NetworkResultStatus.GameSessionInvalidated)
            return; // The session has ended. The next session asks the server again about this payment.
        Qeltlogger.Log("handling verify result");
        receipt.IsBeingVerified = false;
        _popupManager.RemoveWithAnimation(PopupManager.PopupType.waiting);
        if (result.response == HttpStatusCode.Forbidden)
        {
            // The server does not know this session, so it has not checked the receipt. The next session must ask again.
            if (!ReloadAndVerifyPurchaseAgain(receipt))
                ShowRefusal();
            return;
        }
        if (_appController.market.GetPaymentMethod() == PaymentMethod.globalStore)
            GlobalStoreIAPManager.Instance?.ConfirmPendingPurchase();
        var answer = Read(result.data);
        var isAccepted = result.response is HttpStatusCode.OK or HttpStatusCode.Conflict;
        Qeltlogger.LogInfo($"verify result = {result.response} -> {receipt.Sku}");
        if (receipt.Goods == null)
            Qeltlogger.LogWarning("Pack outcome is null for " + receipt.Sku);
        receipt.SetCreditedGems(answer?.PurchasedGemPack?.Quantity ?? 0);

        var isHereAlready = false;
        if (isAccepted && _appController.market.GetPaymentMethod() == PaymentMethod.browser && answer is { CurrentGemCount: var gems })
        {
            if (GemsIn(receipt.Goods) is var added and > 0)
            {
                if (gems != _player.pearl && gems != _player.pearl + added)
                {
                    Qeltlogger.LogWarning("Player gem count mismatch after payment verify. "
                        + $"in client: {_player.pearl} ([maybe] +{added}), but server reported: {gems}.");
                    if (ReloadAndVerifyPurchaseAgain(receipt))
                        return;
                }
                isHereAlready = gems == _player.pearl;
            }
            Qeltlogger.Log($"ZarinPal: {receipt.Sku} AlreadyConsumed = {isHereAlready}");
        }

        // The player can open the link of a payment again, but the analytics services must not count its revenue twice.
        var isNew = isAccepted && AddVerifyReceiptQueryToAlreadyProcessedList(form);
        if (isNew || !isAccepted)
            LogVerification(result, receipt, answer, isAccepted);

        // The first response may have been lost, so that the server refuses the repeated request as a duplicate. It also refuses a receipt
        // that another player has used. Only the account itself shows which case this is, so reload it.
        if (result.response == HttpStatusCode.Conflict && isNew && !receipt.IsGranted && ReloadAndVerifyPurchaseAgain(receipt))
            return;
        if (result.response == HttpStatusCode.Conflict && !isNew)
            Qeltlogger.LogWarning($"StoreManager.Verify_ResultHandler: verify parameters for {receipt.Sku} already exists, "
                + "and server has responded with Conflict. Will ignore.");
        UnverifiedPayments.Remove(receipt.Token, receipt.Sku);
        if (!isAccepted)
        {
            ShowRefusal();
            return;
        }
        if (result.response == HttpStatusCode.OK && !receipt.IsGranted && !isHereAlready && receipt.Goods is { } goods)
        {
            receipt.IsGranted = true;
            ConsumeOutcomes(goods, receipt.Sku);
        }
        ConsumeFinished(receipt.Sku).LogFailure(this);
    }

    /// <summary>Shows a popup which says that the server has not confirmed the payment.</summary>
    void ShowRefusal()
    {
        IsWaiting = false;
        _popupManager.AddNotice("popup_purchase_verification_failed_title", "popup_purchase_verification_failed_message",
            "popup_purchase_verification_failed_button");
        AnalyticController.Instance.LogEvent("OnPurchaseVerificationFailedPopupOpened");
    }

    /// <summary>Notifies the server's JavaScript program and the app store that the player has received the purchased pack.</summary>
    async Task ConsumeFinished(string sku)
    {
        try
        {
            await JsScript.Shop.ShopController.consumeFinishedAsync(sku);
            if (!IsDestroyed)
                Bridge.ConsumeAsync(sku);
        }
        catch
        {
            // Allow other purchases again. The app store reports this purchase again later.
            IsWaiting = false;
            throw;
        }
    }

    void IAB_ConsumeFinishedHandler(IABPurchaseResult result)
    {
        Qeltlogger.LogInfo($"{result.response} IAB_ConsumeFinished -> {result.data}");
        IsWaiting = false;
    }

    /// <summary>
    /// Gives the player the items of a purchased pack, and shows icons of the items that fly to the counters at the edge of the window.
    /// </summary>
    public void ConsumeOutcomes(Outcomes outcomes, string packKey)
    {
        Qeltlogger.Log($"Consume of {packKey} started");
        foreach (var outcome in outcomes)
        {
            var count = outcome.total;
            switch (outcome.product.type)
            {
                case Resource.Type.gem:
                    _player.AddPearl(count, Player.ResourceUpdateEvent.StorePackageConsume, packKey);
                    break;
                case Resource.Type.money:
                    _player.AddMoney(count, Player.ResourceUpdateEvent.StorePackageConsume, packKey);
                    break;
                case Resource.Type.brick or Resource.Type.axe or Resource.Type.rope or Resource.Type.pin or Resource.Type.box
                    or Resource.Type.trowel:
                    _player.storage.Increase(outcome.product.type, count);
                    break;
                case Resource.Type.caravansaryBoostHours:
                    var settings = _player.metadata;
                    settings.rovuvBoostExpireDate = Math.Max(settings.rovuvBoostExpireDate, TimeManagerCore.UtcNowTimestamp) + count * 3600;
                    Caravansary.instance?.FireBoostEvent();
                    Qeltlogger.Log($"Consume: added {count * 3600} to rovuv boost. Expire time is now {settings.rovuvBoostExpireDate}.");
                    continue;
                default:
                    continue;
            }
            Qeltlogger.Log($"Consume: added {count} {outcome.name}.");
        }
        AnimateOutcomes(outcomes);
        if (outcomes is [{ product.type: Resource.Type.gem } gems])
            LogManager.Alert("purchase_gems_arrived", param: Kit.Number(gems.total));
        else
            LogManager.Alert("purchase_arrived", param: _localization.GetString("shop_" + packKey));
        _player.UpdateGemGUI(true);
        _player.UpdateMoneyGUI(true);
        _player.UpdateResourceGUI(true);
        if (_purchaseManager.packs?.Exists(pack => pack.key == packKey) == true
            && _purchaseManager.packs2?.Exists(pack => pack.key == packKey) != true)
            AnalyticController.Instance.LogEvent("OnGemConsume", new() { ["packKey"] = packKey });
        else
            AnalyticController.Instance.LogEvent("OnPackConsume", new() { ["key"] = packKey });
    }

    /// <summary>Shows the items of a purchased pack as icons that fly from the middle of the window to the counters at its edge.</summary>
    static void AnimateOutcomes(Outcomes outcomes)
    {
        var (width, height) = App.Platform.Graphics.ScreenSize;
        var middle = new Vector3(width / 2, height / 2, 0);
        foreach (var outcome in outcomes.Where(outcome => outcome.count > 0))
            if (outcome.product.type == Resource.Type.gem)
            {
                GUIAnimator.CreateGem(middle, 0.5f + Random.Shared.NextSingle() / 2);
                GUIAnimator.StartExplodeAnimation();
            }
            else
                GUIAnimator.AchieveOneByOne(outcome, middle, 1.5f);
    }

    /// <summary>
    /// Reloads the game, so that the next session verifies the payment again. Returns false if the payment comes from an earlier session.
    /// </summary>
    /// <remarks>
    /// One reload for each payment is enough. The next session starts with the account as the server knows it. Called when the server's
    /// data differ from this session's, or when the server does not know the session. The payment stays saved on this device or in the app
    /// store.
    /// </remarks>
    bool ReloadAndVerifyPurchaseAgain(Receipt receipt)
    {
        if (!receipt.IsFromThisSession)
        {
            Qeltlogger.LogWarning(
                "ReloadAndVerifyPurchaseAgain(): Reload requested, but has been reloaded since last payment. Will ignore");
            return false;
        }
        AnalyticController.Instance.LogReloadEvent("AfterZarinPalPurchase");
        Qeltlogger.Log("ReloadAndVerifyPurchaseAgain(): Reloading game...");
        _gameManager.Reload(newSession: false);
        return true;
    }

    /// <summary>
    /// Saves on this device that the server has accepted the given request to verify a receipt. Returns false if this was already saved.
    /// </summary>
    static bool AddVerifyReceiptQueryToAlreadyProcessedList(Dictionary<string, string> query)
    {
        const UserPrefs.prefKey key = UserPrefs.prefKey.deeplink_payment_verified_requests;
        var entry = string.Join(",", query.OrderBy(pair => pair.Key, StringComparer.Ordinal).Select(pair => $"{pair.Key}: {pair.Value}"));
        List<string> processed;
        try
        {
            processed = JsonSerializer.Deserialize<List<string>>(UserPrefs.GetString(key, "[]")) ?? [];
        }
        catch (JsonException)
        {
            processed = [];
        }
        if (processed.Contains(entry))
            return false;
        UserPrefs.SetString(key, JsonSerializer.Serialize(processed.Append(entry).TakeLast(MostProcessedRequests)));
        return true;
    }

    void LogVerification(NetworkResult result, Receipt receipt, NetworkResultData? answer, bool isAccepted)
    {
        var price = answer?.PurchasedGemPack?.Price ?? 0;
        var (realPrice, currency) = GlobalStoreIAPManager.Instance?.GetProductPrice(receipt.Sku) ?? default;
        if (string.IsNullOrWhiteSpace(currency))
            (realPrice, currency) = (price * 10m, DefaultCurrency);
        AnalyticController.Instance.LogEvent("PurchaseVerificationResult", new()
        {
            ["ServerResponse"] = result.response.ToString(),
            ["Succeed"] = isAccepted.ToString(),
            ["SKU"] = receipt.Sku,
            ["Revenue"] = price.ToString(),
            ["RealPrice"] = realPrice.ToString(),
            ["Currency"] = currency,
        });
        if (isAccepted)
            AnalyticController.Instance.TrackRevenueByAdjust(price, currency);
    }

    static int GemsIn(Outcomes? goods) =>
        goods?.Where(outcome => outcome.product.type == Resource.Type.gem).Sum(outcome => outcome.total) ?? 0;

    static NetworkResultData? Read(byte[]? body)
    {
        try
        {
            return body is { Length: > 0 } ? ThriftCodec.FromBytes<NetworkResultData>(body) : null;
        }
        catch (TProtocolException error)
        {
            Qeltlogger.LogWarning($"The answer about a payment cannot be read: {error.Message}");
            return null;
        }
    }
}
