namespace Pellorin.Players;

// What the player tells the rest of the game. Counters on the screen follow the GUI updates, which come when items arrive there.
public partial class Player
{
    public event PlayerEvent.LoadCompleteHandler? LoadComplete;

    /// <summary>Of gems, money and items. Always raised on the game thread.</summary>
    public event PlayerEvent.ResourceChangedHandler? ResourceChange;

    public event PlayerEvent.ResourceArrivedHandler? ResourceGUIUpdate;
    public event PlayerEvent.AchieveHappenedHandler? AchieveHappen;
    public event PlayerEvent.AchieveHappenedHandler? PopulationAchieveHappen;
    public event PlayerEvent.MoneyArrivedHandler? MoneyGUIUpdate;
    public event PlayerEvent.GemArrivedHandler? GemGUIUpdate;
    public event PlayerEvent.XPChangedHandler? XpChange;
    public event PlayerEvent.XPArrivedHandler? XpGUIUpdate;
    public event PlayerEvent.PopulationArrivedHandler? PopulationGUIUpdate;
    public event PlayerEvent.RankChangedHandler? RankChange;

    /// <summary>The experience suffices for the next level.</summary>
    public event PlayerEvent.LevelUpHandler? LevelUp;

    public event PlayerEvent.LikeChangedHandler? OnLikeChanged;
    public event PlayerEvent.PlayerNameChange? OnPlayerNameChange;
    public event PlayerEvent.BuildingButtonUpdateHandler? OnBuildingButtonUpdate;

    public void UpdateResourceGUI(bool hasAnimation) => ResourceGUIUpdate.Raise(handler => handler(this, new(hasAnimation)));

    public void UpdateMoneyGUI(bool hasAnimation) => MoneyGUIUpdate.Raise(handler => handler(this, new(hasAnimation)));

    public void UpdateGemGUI(bool hasAnimation) => GemGUIUpdate.Raise(handler => handler(this, new(hasAnimation)));

    public void UpdateXPGUI(bool hasAnimation) => XpGUIUpdate.Raise(handler => handler(this, new(hasAnimation)));

    public void UpdatePopulationGUI(bool hasAnimation) => PopulationGUIUpdate.Raise(handler => handler(this, new(hasAnimation)));

    /// <summary>New things can be built.</summary>
    public void UpdateBuildingMenuButton() => OnBuildingButtonUpdate.Raise(handler => handler());

    /// <summary>All kinds but money and gems count as stored items.</summary>
    public void UpdateGUI(Resource.Type resource)
    {
        if (resource == Resource.Type.money)
            UpdateMoneyGUI(true);
        else if (resource == Resource.Type.gem)
            UpdateGemGUI(true);
        else
            UpdateResourceGUI(true);
    }

    /// <summary>Moves the counter that shows this kind.</summary>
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

    public void FireAchieveHappen(bool couldHappen) => AchieveHappen.Raise(handler => handler(this, new(couldHappen)));

    public void FirePopulationAchieveHappened(bool couldHappen) =>
        PopulationAchieveHappen.Raise(handler => handler(this, new(couldHappen)));
}
