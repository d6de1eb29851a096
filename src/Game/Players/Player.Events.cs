namespace Pellorin.Players;

// The events with which the player's state notifies the rest of the game. The counters on the screen follow the GUIUpdate events. When
// received items fly to their counter, the event is raised as soon as they reach it. When the player pays, it is raised immediately.
public partial class Player
{
    public event PlayerEvent.LoadCompleteHandler? LoadComplete;

    /// <summary>Raised when the number of the player's gems, money or stored items changes.</summary>
    /// <remarks>Always raised on the game thread.</remarks>
    public event PlayerEvent.ResourceChangedHandler? ResourceChange;

    public event PlayerEvent.ResourceArrivedHandler? ResourceGUIUpdate;

    /// <summary>Raised when the player receives items for the warehouse, or cannot receive them because the warehouse is full.</summary>
    /// <remarks>The warehouse counter then appears for a few seconds.</remarks>
    public event PlayerEvent.AchieveHappenedHandler? AchieveHappen;
    public event PlayerEvent.AchieveHappenedHandler? PopulationAchieveHappen;
    public event PlayerEvent.MoneyArrivedHandler? MoneyGUIUpdate;
    public event PlayerEvent.GemArrivedHandler? GemGUIUpdate;
    public event PlayerEvent.XPChangedHandler? XpChange;
    public event PlayerEvent.XPArrivedHandler? XpGUIUpdate;
    public event PlayerEvent.PopulationArrivedHandler? PopulationGUIUpdate;
    public event PlayerEvent.RankChangedHandler? RankChange;

    /// <summary>Raised when the player has gained enough experience for the next level.</summary>
    /// <remarks>Until the level changes, each further gain of experience raises the event again.</remarks>
    public event PlayerEvent.LevelUpHandler? LevelUp;

    public event PlayerEvent.LikeChangedHandler? OnLikeChanged;
    public event PlayerEvent.PlayerNameChange? OnPlayerNameChange;

    /// <summary>
    /// Raised when the player receives a token, which pays for a building, so that the button of the build menu is animated.
    /// </summary>
    public event PlayerEvent.BuildingButtonUpdateHandler? OnBuildingButtonUpdate;

    public void UpdateResourceGUI(bool hasAnimation) => ResourceGUIUpdate.Raise(handler => handler(this, new(hasAnimation)));

    public void UpdateMoneyGUI(bool hasAnimation) => MoneyGUIUpdate.Raise(handler => handler(this, new(hasAnimation)));

    public void UpdateGemGUI(bool hasAnimation) => GemGUIUpdate.Raise(handler => handler(this, new(hasAnimation)));

    public void UpdateXPGUI(bool hasAnimation) => XpGUIUpdate.Raise(handler => handler(this, new(hasAnimation)));

    public void UpdatePopulationGUI(bool hasAnimation) => PopulationGUIUpdate.Raise(handler => handler(this, new(hasAnimation)));

    /// <summary>Animates the button of the build menu, to show that the player can build something new.</summary>
    /// <remarks>Called when the player receives a token, which pays for a building.</remarks>
    public void UpdateBuildingMenuButton() => OnBuildingButtonUpdate.Raise(handler => handler());

    /// <summary>
    /// Updates the counter at the edge of the window that shows the player's money, gems or stored items, with an animation.
    /// </summary>
    /// <remarks>Every type except money and gems counts as a stored item.</remarks>
    public void UpdateGUI(Resource.Type resource)
    {
        if (resource == Resource.Type.money)
            UpdateMoneyGUI(true);
        else if (resource == Resource.Type.gem)
            UpdateGemGUI(true);
        else
            UpdateResourceGUI(true);
    }

    /// <summary>Updates the counter at the edge of the window that shows how many items of the given type the player has.</summary>
    public void UpdateAppropriateGUI(Resource.Type resource, bool hasAnimation)
    {
        switch (resource)
        {
            case Resource.Type.gem:
                UpdateGemGUI(hasAnimation);
                break;
            case Resource.Type.money:
                UpdateMoneyGUI(hasAnimation);
                break;
            case Resource.Type.xp:
                UpdateXPGUI(hasAnimation);
                break;
            case Resource.Type.population:
                UpdatePopulationGUI(hasAnimation);
                break;
            case var _ when resource.isToken:
                UpdateBuildingMenuButton();
                break;
            default:
                UpdateResourceGUI(hasAnimation);
                break;
        }
    }

    /// <summary>
    /// Shows the warehouse counter for a few seconds when the player receives items, or when they do not fit into the warehouse (<paramref
    /// name="couldHappen"/> is false).
    /// </summary>
    public void FireAchieveHappen(bool couldHappen) => AchieveHappen.Raise(handler => handler(this, new(couldHappen)));

    public void FirePopulationAchieveHappened(bool couldHappen) =>
        PopulationAchieveHappen.Raise(handler => handler(this, new(couldHappen)));
}
