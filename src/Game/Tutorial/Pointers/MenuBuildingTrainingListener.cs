namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at the card of a building in the build menu.</summary>
/// <remarks>
/// The menu reuses its cards for other buildings, so the key of the tutorial step is set again each time the card appears.
/// </remarks>
public sealed class MenuBuildingTrainingListener : TrainingFocusListener
{
    MenuBuildingItemRenderer? card;

    protected override void OnStarted()
    {
        card = Get<MenuBuildingItemRenderer>();
        card?.owner?.OnItemClicked += ListUI_OnItemClicked;
        base.OnStarted();
    }

    protected override void OnActivated()
    {
        if (key.Count > 0 || Get<MenuBuildingItemRenderer>()?.GetData() is not { } data)
            return;
        key.Add("point_building_button_" + data.rules.name);
        ShowArrowIfKeyMatch();
    }

    protected override void OnDeactivated() => Forget();

    /// <summary>Hides the arrow, and no longer reacts to the tutorial steps about the card's building.</summary>
    /// <remarks>Must be called when the list puts the card away, because it stays active and can display another building later.</remarks>
    public void Forget()
    {
        HideArrow();
        key.Clear();
    }

    protected override void ShowArrow()
    {
        base.ShowArrow();
        buttons.DisableAllButtons();
    }

    void ListUI_OnItemClicked(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        if (arrowExists && card is { placeHolder: not null } && card.index == args.selectedIndex)
            OnStepFinished();
    }
}
