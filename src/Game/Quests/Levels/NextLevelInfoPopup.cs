/*
 * Previews the level after the player's current one, without changing the player. Build creates
 * the bar and both lists, and Open refills them from the player's level and experience at each
 * opening. The game rules supply the names of buildings and products, which Open turns into the
 * objects that the list renderers expect and passes through Show.
 */
namespace Pellorin.Quests;

/// <summary>Shows how much experience the player needs for the next level, and what that level unlocks.</summary>
public sealed class NextLevelInfoPopup : BasePopup
{
    /// <summary>The maximum number of items in each of the popup's lists.</summary>
    const int uiLimitationCount = 6;

    readonly ListUI buildingList = new(LevelupBuildingItemRenderer.Build);
    readonly ListUI productList = new(LevelupProductItemRenderer.Build);
    readonly CustomSlider slider = new() { format = CustomSlider.labelFormat.Ratio };
    readonly TextLocalization nextLevel = new();
    readonly Button closeButton = new();

    protected override bool overlayAlwaysEnabled => true;

    public static SceneObject Build()
    {
        var popup = new NextLevelInfoPopup();
        var bar = Kit.Bar(popup.slider, 900);
        bar.Add(new SceneObject("Star", Box.At(14, 2, 76, 76, Anchor.Right))
        {
            Kit.Picture("level"), new SceneObject("Number", Box.Fill(8)) { Kit.Caption(28), popup.nextLevel },
        });
        var view = PopupFrame.Build(popup, new("next_level_title"),
            bar,
            new("Buildings", Box.Top())
            {
                new Grid(138, 150) { FillsLines = true, Spacing = new(12), Align = Anchor.Top }, popup.buildingList,
            },
            new("Products", Box.Top())
            {
                new Grid(138, 140) { FillsLines = true, Spacing = new(12), Align = Anchor.Top }, popup.productList,
            },
            PopupFrame.CloseButton(popup.closeButton));
        popup.content!.Box.Size = new(1000, 0);
        popup.content.Box.FitHeight = true;
        return view;
    }

    public override void Open(object? data)
    {
        base.Open(data);
        // The bar covers only the current level, so the experience at which the level before it
        // ended is subtracted from both numbers. With limits of 100 and 250 and 130 experience, it
        // shows 30 of 150.
        var (low, high) = (_scriptEngine.GetMaxXpByLevel(_player.level - 1), _scriptEngine.GetMaxXpByLevel(_player.level));
        (slider.Max, slider.value) = (high - low, _player.xp - low);
        slider.OnValueChanged(slider.value);
        nextLevel.SetText(false, Kit.Number(_player.level + 1));
        // OfType drops null results of the building lookup. This happens before Show limits the
        // list, so they take up none of its places.
        Show(buildingList, _scriptEngine.GetUnlockBuildingsInLevel(_player.level + 1).Keys.Select(_appController.assetsData.GetBuilding)
            .OfType<object>());
        Show(productList, _scriptEngine.GetUnlockProductsInLevel(_player.level + 1).Select(name => new Product(name)));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        closeButton.Clicked += Close;
    }

    static void Show(ListUI list, IEnumerable<object> items)
    {
        // Items beyond the limit are left out without a sign of it, and the first ones in the
        // order of the game rules remain.
        list.data = [.. items.Take(uiLimitationCount)];
        // Setting this on each opening also brings back a list that was hidden because an earlier
        // level unlocked nothing.
        list.SceneObject.Active = list.data.Count > 0;
    }
}
