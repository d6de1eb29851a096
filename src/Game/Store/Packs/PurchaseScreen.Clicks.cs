/*
 * Routes a click on a pack by the pack's type and state. Offers open a URL, closed packs raise an
 * alert, exchanges go through a popup, and the rest go to the purchase manager. For an exchange,
 * the script engine first checks the question built by Question, and the same question is fired as
 * an event once the player accepts.
 */
namespace Pellorin.Store;

// Handles the player's clicks on the packs in the store.
public sealed partial class PurchaseScreen
{
    public static void OnClickEventCalled(StorePack pack)
    {
        AnalyticController.Instance.LogEvent("OnStorePackClicked", new() { ["packType"] = pack.type.ToString() });
        // Tested before isClosed, so an offer opens its URL even if it is closed. In the last
        // branch, a sold pack never reaches Purchase.
        if (pack.type == StorePack.Type.offer)
        {
            _navigator.Pop(quick: false);
            GUIUtils.OpenURL(pack.url!);
        }
        else if (pack.isClosed)
            LogManager.Alert("caravansary_not_opened_yet");
        else if (pack.type == StorePack.Type.exchange)
            AskForExchange(pack);
        else if (!_purchaseManager.IsSold(pack) && _purchaseManager.Purchase(pack) && !_appController.isAppStoreMarket)
            _navigator.Pop(quick: false);
    }

    static void AskForExchange(StorePack pack)
    {
        // A refusal shows at most one alert. Missing resources come first, and storage is examined
        // only if no outcome is money. So an affordable pack that contains money is refused
        // without an alert.
        if (!_scriptEngine.FireCheck(Question(pack)))
        {
            if (!pack.cost.enough)
                LogManager.Alert("not_enough_resource");
            else if (!pack.outcomes.Exists(outcome => outcome.product.type == Resource.Type.money)
                && GUIUtils.IsStorageOverFlow(pack.outcomes.sum))
                GUIUtils.ShowStorageOverFlowAlert();
            return;
        }
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.exchange, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true, ["title"] = "exchange_popup_header",
            ["payload"] = new Dictionary<string, object> { ["pack"] = pack },
        });
        popup.OnAccept += (_, args) => Exchange((StorePack)args.payload!["pack"]);
    }

    /// <summary>
    /// Takes the price of a pack, which consists of gems or other items, from the player, and gives the player the pack's items.
    /// </summary>
    /// <remarks>The game rules change the amounts.</remarks>
    static void Exchange(StorePack pack)
    {
        // Must come first, because the rules change the amounts that the gem report and the
        // counters read afterwards.
        _scriptEngine.FireEvent(Question(pack));
        if (pack.cost.product.type == Resource.Type.gem)
            _networkManager.Tell("OnExchange", ("key", pack.key), ("gems", pack.cost.count), ("cgem", _player.pearl));
        else
            _networkManager.Tell("OnExchange", ("key", pack.key));
        _player.UpdateGUI(pack.cost.product.type);
        foreach (var outcome in pack.outcomes)
            _player.UpdateGUI(outcome.product.type);
    }

    /// <summary>
    /// Shared by the check and the event, so both name the same pack key.
    /// </summary>
    static ExecutionContext Question(StorePack pack) => new("store", null, "OnExchange", ("key", pack.key));
}
