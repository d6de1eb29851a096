namespace Pellorin.Quests;

/// <summary>How far the next level is, and what it will bring.</summary>
public sealed class NextLevelInfoPopup : BasePopup
{
    /// <summary>No list shows more.</summary>
    const int uiLimitationCount = 6;

    readonly ListUI buildingList = new(LevelupBuildingItemRenderer.Build);
    readonly ListUI productList = new(LevelupProductItemRenderer.Build);
    readonly CustomSlider slider = new() { format = CustomSlider.labelFormat.Ratio };
    readonly Button closeButton = new();

    public static SceneObject Build()
    {
        var popup = new NextLevelInfoPopup();
        var view = PopupFrame.Build(popup, new("next_level_title"),
            Kit.Bar(popup.slider, 900),
            new("Buildings", Box.Top()) { new Grid(138, 150) { FillsLines = true, Spacing = new(12), Align = Anchor.Top }, popup.buildingList },
            new("Products", Box.Top()) { new Grid(138, 140) { FillsLines = true, Spacing = new(12), Align = Anchor.Top }, popup.productList },
            PopupFrame.Cross(popup.closeButton));
        popup.content!.Box.Size = new(1000, 0);
        popup.content.Box.FitHeight = true;
        return view;
    }

    public override void Open(object? data)
    {
        base.Open(new Dictionary<string, object> { ["overlayEnabled"] = true });
        var (low, high) = (GetMaxXp(_player.level - 1), GetMaxXp(_player.level));
        (slider.Max, slider.value) = (high - low, _player.xp - low);
        slider.OnValueChanged(slider.value);
        buildingList.data = [.. _scriptEngine.GetUnlockBuildingsInLevel(_player.level + 1).Keys
            .Select(_appController.assetsData.GetBuilding).OfType<object>().Take(uiLimitationCount)];
        productList.data = [.. _scriptEngine.GetUnlockProductsInLevel(_player.level + 1)
            .Select(name => new Product(name)).Take(uiLimitationCount)];
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        closeButton.Clicked += Close;
    }

    static int GetMaxXp(int level) => _scriptEngine.EvaluateFormula("get_max_xp_by_level", ("l", new(level))).AsInt;
}
