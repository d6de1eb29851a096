namespace Pellorin.Quests;

/// <summary>The popup with the player's achievements, or with those of another player whose city is visited.</summary>
/// <remarks>The achievement for rating the game is missing, so that players do not rate the game only for the reward.</remarks>
public sealed class AchievementPopup : BasePopup
{
    readonly ListUI mainList = new(AchievementItemRenderer.Build), mapvisitList = new(MapVisitAchievementItemRenderer.Build);
    readonly Button closeButton = new();
    SceneObject mainObjects = null!, mapvisitObjects = null!;
    List<AchievementData> shown = [];

    protected override bool overlayAlwaysEnabled => true;

    public static SceneObject Build()
    {
        var popup = new AchievementPopup();
        var view = PopupFrame.Build(popup, new("achievements_popup_title"),
            popup.mainObjects = Rows(popup.mainList, AchievementItemRenderer.Height),
            popup.mapvisitObjects = Rows(popup.mapvisitList, MapVisitAchievementItemRenderer.Height),
            PopupFrame.CloseButton(popup.closeButton));
        popup.content!.Box.Size = new(860, 0);
        popup.content.Box.FitHeight = true;
        return view;
    }

    public override void Open(object? data)
    {
        base.Open(data);
        shown = [.. AchievementLoader.instance!.achievementsDataList.Values.Where(item =>
            item.type != AchievementData.Type.achievement_rate)];
        (AppController.MAP_VISIT ? mapvisitList : mainList).data = [.. shown];
        mainObjects.Active = !AppController.MAP_VISIT;
        mapvisitObjects.Active = AppController.MAP_VISIT;
    }

    protected override void OnStarted() => closeButton.Clicked += Close;

    protected internal override void OnAddTransitionCompleted()
    {
        if (!AppController.MAP_VISIT)
            mainList.scrollTo(GetFirstCollectableAchievementIndex(), 0.5f, 0);
        (AppController.MAP_VISIT ? mapvisitList : mainList).SetVisibilityForScrollableItems(0);
    }

    /// <summary>
    /// Returns the index of the first achievement in the list with a reward that the player can collect, or 0 if there is none.
    /// </summary>
    int GetFirstCollectableAchievementIndex() => Math.Max(0, shown.FindIndex(data => data.isCollectable));

    static SceneObject Rows(ListUI list, float height) =>
        PopupFrame.Scrolling(new("Rows", Box.Top()) { new Grid(0, height) { Columns = 1, Spacing = new(8), Align = Anchor.Top }, list });
}
