namespace Pellorin.Desktop;

/// <summary>Opens the store, in which the player buys gems and bundles, and starts sample purchases.</summary>
static class SampleStore
{
    public static void Open(PurchaseScreen.ViewTypes tab)
    {
        var store = (PurchaseScreen)Navigator.instance!.GetScreen(Navigator.ScreenType.purchase)!;
        store.currentTab = tab;
        Navigator.instance.Push(Navigator.ScreenType.purchase);
    }

    /// <summary>Opens the store as it looks during a sale, whether or not there is a sale today.</summary>
    /// <remarks>
    /// The sale is extended until the next one starts. Both the rules and the server's JavaScript program calculate the time of a sale, so
    /// both are changed.
    /// </remarks>
    public static void OpenSale()
    {
        var rules = ScriptEngine.instance!.Script!;
        var terms = rules.Instances.Single(instance => instance.Name == "store").Attributes.ToDictionary(term => term.Name);
        terms["saleLength"].Expression = terms["saleInterval"].Expression;
        ScriptEngine.instance.Script = rules;
        JsScriptEngine.instance!.ExecuteRawJsAsync("Catalogue.terms.saleLength = Catalogue.terms.saleInterval")
            .LogFailure(nameof(SampleStore));
        Open(PurchaseScreen.ViewTypes.pack2);
    }

    /// <summary>Opens the store after the player has bought all bundles that can be bought only once.</summary>
    public static void OpenSoldOut()
    {
        (Player.instance!.loadedData.PurchasedSingleUseBundles ??= []).AddRange(PurchaseManager.instance!.singleUseBundlePacksList);
        Open(PurchaseScreen.ViewTypes.Bundles);
    }

    public static void Buy() => PurchaseManager.instance!.Purchase(PurchaseManager.instance.packs![1]);

    public static void Watch() => AdsManager.Instance!.ShowRewardVideo(_ => { });

    public static void Exchange() =>
        PurchaseScreen.OnClickEventCalled(PurchaseManager.instance!.packs!.Find(pack => pack.type == StorePack.Type.exchange)!);
}
