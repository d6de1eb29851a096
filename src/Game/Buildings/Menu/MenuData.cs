namespace Pellorin.Buildings;

/// <summary>The build menu's catalogue: what the player may build, by category.</summary>
public sealed class MenuData : SortedDictionary<int, MenuTypeData>
{
    /// <summary>The unlock level of kinds that the menu never offers.</summary>
    const int NeverOffered = 1000;

    /// <summary>Empty until the city is there.</summary>
    public static MenuData instance { get; } = [];

    /// <summary>What can still be built has changed, in one category or in all.</summary>
    public event Events.OnRefresh? Onupdate;

    /// <summary>Reads the whole catalogue anew.</summary>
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

    /// <summary>One more of a category has been built.</summary>
    public void AddElement(int type) => Change(type, -1);

    /// <summary>One of a category has gone.</summary>
    public void RemoveElement(int type) => Change(type, 1);

    public List<MenuTypeData> GetTypes() => [.. Values];

    /// <summary>Also marks its category as new when the player's level has just unlocked it.</summary>
    public static MenuBuildingData GetMenuItem(BuildingsRules rule)
    {
        var item = new MenuBuildingData(rule);
        if (item.unlockLevel == Player.instance!.level && item.numExists == 0
            && GetNewMark(rule.menuType) is { } mark && UserPrefs.HasKey(mark))
            UserPrefs.SetInt(mark, 1);
        return item;
    }

    /// <summary>The setting that marks a category as new. Decorations have none.</summary>
    public static UserPrefs.prefKey? GetNewMark(int menuType) =>
        menuType is >= 0 and <= 4 ? UserPrefs.prefKey.new_badge_0 + menuType : null;

    /// <summary>Marks the decorations that are paid with tokens as new, or as seen.</summary>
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

    /// <summary>The player has looked at a category: nothing in it is new any more.</summary>
    public void MarkSeen(int menuType)
    {
        if (GetNewMark(menuType) is not { } mark || !UserPrefs.HasKey(mark))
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
