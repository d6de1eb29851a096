namespace Pellorin.Buildings;

/// <summary>The contents of the build menu: all building types, grouped by menu category.</summary>
public sealed class MenuData : SortedDictionary<int, MenuTypeData>
{
    /// <summary>The unlock level of building types that the build menu never shows.</summary>
    const int NeverOffered = 1000;

    /// <summary>The contents of the build menu, which are empty until the city has been loaded.</summary>
    public static MenuData instance { get; } = [];

    /// <summary>
    /// Raised when the number of buildings that the player can still build has changed, or when a category is no longer marked as new.
    /// </summary>
    /// <remarks>The argument names the menu category, or is null if all categories may have changed.</remarks>
    public event Events.OnRefresh? Onupdate;

    /// <summary>Recreates the contents of the build menu from the game rules and the player's current level.</summary>
    public void Refresh()
    {
        Clear();
        foreach (var rules in AppController.instance!.assetsData.buildings)
        {
            if (rules.menuType < 0)
                continue;
            if (!TryGetValue(rules.menuType, out var category))
                this[rules.menuType] = category = new(rules.menuType);
            var item = GetMenuItem(rules);
            if (item.unlockLevel == NeverOffered)
                continue;
            category.Add(item);
            category.numAvailables += item.numAvailables;
        }
        Onupdate.Raise(handler => handler(null));
    }

    /// <summary>
    /// Reduces the number of buildings that the player can still build in the given menu category by one, after the player has built one.
    /// </summary>
    public void AddElement(int type) => Change(type, -1);

    /// <summary>
    /// Increases the number of buildings that the player can still build in the given menu category by one, after one has been removed.
    /// </summary>
    public void RemoveElement(int type) => Change(type, 1);

    public List<MenuTypeData> GetTypes() => [.. Values];

    /// <summary>
    /// Creates the build menu's item for a building type, and marks the menu category as new if the player's current level has just
    /// unlocked the type.
    /// </summary>
    public static MenuBuildingData GetMenuItem(BuildingsRules rule)
    {
        var item = new MenuBuildingData(rule);
        if (item.unlockLevel == Player.instance!.level && item.numExists == 0
            && GetNewMark(rule.menuType) is { } mark && UserPrefs.HasKey(mark))
            UserPrefs.SetInt(mark, 1);
        return item;
    }

    /// <summary>
    /// Returns the key of the setting that marks a category of the build menu as new, or null if the category is never marked.
    /// </summary>
    /// <remarks>Decorations, for example, are never marked.</remarks>
    public static UserPrefs.prefKey? GetNewMark(int menuType) =>
        menuType is >= 0 and <= 4 ? UserPrefs.prefKey.new_badge_0 + menuType : null;

    /// <summary>
    /// Marks the decorations that cost tokens (items that the player wins) as new (true) or as seen (false) in the build menu.
    /// </summary>
    public void SwitchTokenBuildingsBadgeState(bool newState)
    {
        try
        {
            UserPrefs.SetInt(UserPrefs.prefKey.new_badge_token_building, newState ? 1 : 0);
            Refresh();
        }
        catch (Exception error)
        {
            Qeltlogger.LogError(error.Message);
        }
    }

    /// <summary>Removes the "new" mark of a build menu category, because the player has opened the category.</summary>
    public void MarkSeen(int menuType)
    {
        if (GetNewMark(menuType) is not { } mark)
            return;
        UserPrefs.DeleteKey(mark);
        if (!Enumerable.Range(0, 5).Any(category => UserPrefs.GetInt(GetNewMark(category)!.Value, 0) == 1))
            UserPrefs.SetInt(UserPrefs.prefKey.new_badge, 1);
        Onupdate.Raise(handler => handler(null));
    }

    void Change(int type, int available)
    {
        if (!TryGetValue(type, out var category))
            return;
        category.numAvailables += available;
        Onupdate.Raise(handler => handler(new(type)));
    }
}
