namespace Pellorin.Store;

/// <summary>The data from which the store creates the button of a tab.</summary>
/// <param name="isTheOnlyOne">Whether the store has no other tabs. The tab then has a general title.</param>
sealed record PurchaseScreenTabData(PurchaseScreen.ViewTypes tab, bool isTheOnlyOne)
{
    public string titleKey => isTheOnlyOne ? "purchase_tab_title" : $"purchase_tab_title{(int)tab}";
}

sealed class PurchaseScreenTabItemRenderer : BaseTabButtonItemRenderer
{
    public static SceneObject Build() => ScreenFrame.Tab(new PurchaseScreenTabItemRenderer());

    public override void SetData(object data)
    {
        base.SetData(data);
        var tab = (PurchaseScreenTabData)data;
        Show(tab.titleKey, $"Icon_Purchase_tab{(int)tab.tab}");
    }
}
