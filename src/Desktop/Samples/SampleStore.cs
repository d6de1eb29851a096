namespace Pellorin.Desktop;

/// <summary>The store, with one of its tabs.</summary>
static class SampleStore
{
    public static void Open(PurchaseScreen.ViewTypes tab)
    {
        var store = (PurchaseScreen)Navigator.instance!.GetScreen(Navigator.ScreenType.purchase)!;
        store.currentTab = tab;
        Navigator.instance.Push(Navigator.ScreenType.purchase);
    }

    /// <summary>One that lasts until the next, so that there is one on any day. The rules and the script program both reckon it.</summary>
    public static void OpenSale()
    {
        var rules = ScriptEngine.instance!.Script!;
        var terms = rules.Instances.Single(instance => instance.Name == "store").Attributes.ToDictionary(term => term.Name);
        terms["saleLength"].Expression = terms["saleInterval"].Expression;
        ScriptEngine.instance.Script = rules;
        JsScriptEngine.instance!.ExecuteRawJsAsync("Catalogue.terms.saleLength = Catalogue.terms.saleInterval").LogFailure(nameof(SampleStore));
        Open(PurchaseScreen.ViewTypes.pack2);
    }

    /// <summary>The bundle that each player can buy once is his.</summary>
    public static void OpenSoldOut()
    {
        (Player.instance!.loadedData.PurchasedSingleUseBundles ??= []).AddRange(PurchaseManager.instance!.singleUseBundlePacksList);
        Open(PurchaseScreen.ViewTypes.Bundles);
    }

    public static void Buy() => PurchaseManager.instance!.Purchase(PurchaseManager.instance.packs![1]);

    public static void Watch() => AdsManager.Instance!.ShowRewardVideo(_ => { });

    public static void Exchange() => PurchaseScreen.OnClickEventCalled(PurchaseManager.instance!.packs!.Find(pack => pack.type == StorePack.Type.exchange)!);
}
