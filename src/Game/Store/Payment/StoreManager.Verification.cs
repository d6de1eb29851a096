using System.Net;
using System.Text.Json;
using Thrift.Protocol;

namespace Pellorin.Store;

// From the receipt to the goods: the server is asked, the store told, and the pack granted.
public sealed partial class StoreManager
{
    /// <summary>A payment that the server has been asked about in this session.</summary>
    sealed class Receipt(string token, string sku, Outcomes? goods, bool isLaunchedHere)
    {
        public string Token => token;
        public string Sku => sku;

        /// <summary>What was bought; null if the catalogue no longer has it.</summary>
        public Outcomes? Goods { get; private set; } = goods;

        /// <summary>In this session. What comes back from an earlier one may have come with the log-in.</summary>
        public bool IsLaunchedHere => isLaunchedHere;

        public bool IsUnderWay { get; set; } = true;
        public bool IsGranted { get; set; }

        /// <summary>A sale may have begun or ended while the player paid: the server knows which gems it has given.</summary>
        public void TakeGems(int credited)
        {
            if (credited > 0)
                Goods = Goods == null ? null : [.. Goods.Select(item => item.product.type == Resource.Type.gem ? new(item.product, credited) : item)];
        }
    }

    const int MostProcessedRequests = 20;

    /// <summary>By receipt and pack, since a link can bring any of them together.</summary>
    readonly Dictionary<(string Token, string Sku), Receipt> receipts = [];

    /// <summary>Asks the server whether a receipt is good.</summary>
    /// <returns>False if it is being asked already: stores report what they know again and again, and a link can be opened twice.</returns>
    public bool Verify(string receipt, string sku, string store)
    {
        if (receipts.TryGetValue((receipt, sku), out var known))
        {
            if (known.IsUnderWay)
                return false;
            known.IsUnderWay = true;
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
        if (_appController.market.GetRoad() == PaymentRoad.browser)
            await _networkManager.FlushBatchList(); // he may have played on, and the gems of both sides are compared
        if (IsDestroyed)
            return; // the next session asks
        AnalyticController.Instance.LogEvent("OnSendForVerification");
        var form = new Dictionary<string, string>
        {
            ["receipt"] = WebUtility.UrlEncode(receipt.Token),
            ["sku"] = WebUtility.UrlEncode(receipt.Sku),
            ["store"] = store == nameof(AppConfig.Market.IA) ? "IranApps" : store,
            ["consume"] = "1",
        };
        var path = _appController.market.GetRoad() == PaymentRoad.globalStore ? AppConfig.DEF_SHOP_GLOBAL_PAYMENT_URL : AppConfig.DEF_SHOP_PAYMENT_URL;
        SendRequestWrapper.Send(_appController.baseURL + path, Toolbox.ConvertDicToKeyValueString(form),
            result => Verify_ResultHandler(result, receipt, form), Request.RequestType.POST, reloadOnServerFailure: true);
    }

    void Verify_ResultHandler(NetworkResult result, Receipt receipt, Dictionary<string, string> form)
    {
        if (IsDestroyed || result.status == NetworkResult.NetworkResultStatus.GameSessionInvalidated)
            return; // the next session asks again
        receipt.IsUnderWay = false;
        _popupManager.RemoveWithAnimation(PopupManager.PopupType.waiting);
        if (result.response == HttpStatusCode.Forbidden)
        {
            // that says nothing of the receipt, only that the next session has to ask
            if (!ReloadAndVerifyPurchaseAgain(receipt))
                IsWaiting = false;
            return;
        }
        if (_appController.market.GetRoad() == PaymentRoad.globalStore)
            GlobalStoreIAPManager.Instance?.ConfirmPendingPurchase();
        var answer = Read(result.data);
        var isAccepted = result.response is HttpStatusCode.OK or HttpStatusCode.Conflict;
        Qeltlogger.LogInfo($"verify result = {result.response} -> {receipt.Sku}");
        receipt.TakeGems(answer?.PurchasedGemPack?.Quantity ?? 0);

        var isHereAlready = false;
        if (isAccepted && _appController.market.GetRoad() == PaymentRoad.browser && answer is { CurrentGemCount: var gems })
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

        // A first answer may be lost, and the repeated request be refused as known. So may a receipt that somebody else has used:
        // the account alone tells.
        var isNew = isAccepted && AddVerifyReceiptQueryToAlreadyProcessedList(form);
        if (result.response == HttpStatusCode.Conflict && isNew && !receipt.IsGranted && ReloadAndVerifyPurchaseAgain(receipt))
            return;
        OpenPayments.Remove(receipt.Token, receipt.Sku);
        LogVerification(result, receipt, answer, isAccepted);
        if (!isAccepted)
        {
            IsWaiting = false;
            _popupManager.AddNotice("popup_purchase_verification_failed_title", "popup_purchase_verification_failed_message",
                "popup_purchase_verification_failed_button");
            AnalyticController.Instance.LogEvent("OnPurchaseVerificationFailedPopupOpened");
            return;
        }
        if (result.response == HttpStatusCode.OK && !receipt.IsGranted && !isHereAlready && receipt.Goods is { } goods)
        {
            receipt.IsGranted = true;
            ConsumeOutcomes(goods, receipt.Sku);
        }
        ConsumeFinished(receipt.Sku).LogFailure(this);
    }

    /// <summary>Tells the script program and the store that the purchase has arrived.</summary>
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
            IsWaiting = false; // the store reports it again
            throw;
        }
    }

    void IAB_ConsumeFinishedHandler(IABPurchaseResult result)
    {
        Qeltlogger.LogInfo($"{result.response} IAB_ConsumeFinished -> {result.data}");
        IsWaiting = false;
    }

    /// <summary>Gives the player what a pack holds.</summary>
    public void ConsumeOutcomes(Outcomes outcomes, string packKey)
    {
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
                case Resource.Type.brick or Resource.Type.axe or Resource.Type.rope or Resource.Type.pin or Resource.Type.box or Resource.Type.trowel:
                    _player.storage.Increase(outcome.product.type, count);
                    break;
                case Resource.Type.caravansaryBoostHours:
                    var settings = _player.metadata;
                    settings.rovuvBoostExpireDate = Math.Max(settings.rovuvBoostExpireDate, TimeManagerCore.UtcNowTimestamp) + count * 3600;
                    Caravansary.instance?.FireBoostEvent();
                    break;
                default:
                    continue;
            }
            Qeltlogger.Log($"Consume {packKey}: added {count} {outcome.name}.");
        }
        FlyOutcomes(outcomes);
        if (outcomes is [{ product.type: Resource.Type.gem } gems])
            LogManager.Alert("purchase_gems_arrived", param: Kit.Number(gems.total));
        else
            LogManager.Alert("purchase_arrived", param: _localization.GetString("shop_" + packKey));
        _player.UpdateGemGUI(true);
        _player.UpdateMoneyGUI(true);
        _player.UpdateResourceGUI(true);
        if (_purchaseManager.packs?.Exists(pack => pack.key == packKey) == true && _purchaseManager.packs2?.Exists(pack => pack.key == packKey) != true)
            AnalyticController.Instance.LogEvent("OnGemConsume", new() { ["packKey"] = packKey });
        else
            AnalyticController.Instance.LogEvent("OnPackConsume", new() { ["key"] = packKey });
    }

    /// <summary>From the middle of the screen to the counters.</summary>
    static void FlyOutcomes(Outcomes outcomes)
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
    /// The server knows more, or less, than this session, or does not know the session at all. The next one begins with all that it knows, and asks again for the
    /// payment, which stays on this device.
    /// </summary>
    /// <returns>False if the payment comes from an earlier session: once is enough.</returns>
    bool ReloadAndVerifyPurchaseAgain(Receipt receipt)
    {
        if (!receipt.IsLaunchedHere)
            return false;
        AnalyticController.Instance.LogReloadEvent("AfterZarinPalPurchase");
        _gameManager.Reload(newSession: false);
        return true;
    }

    /// <summary>Remembers on this device what the server has accepted, as it was asked.</summary>
    /// <returns>False if it has accepted the same before.</returns>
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
            (realPrice, currency) = (price * 10m, NoPrice);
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
