/*
 * Keeps a bar in step with one building through the building's events. Init subscribes and
 * OnDeactivated unsubscribes. Time events refresh the slider and price, and leaving
 * underConstruction hides the bar, including when a paid click ends construction through
 * FinishCreate.
 */
namespace Pellorin.Buildings;

/// <summary>The bar above a building under construction, with the remaining time and the price in gems to finish it now.</summary>
public sealed class UnderConstructionProgressBar : BuildingProgressbar
{
    UnderConstructionProgressBar() => gemButton.Clicked += FinishConstruction;

    int skipGemCost => _timeManager.CalculateTimeToGem(total, building.constructionRemainingTime, isConstruction: true);

    /// <summary>
    /// With 40 elapsed and 20 remaining this gives 60, the slider's maximum.
    /// </summary>
    int total => building.countdownElapsed + building.countdownRemaining;

    public static SceneObject Make() => new UnderConstructionProgressBar().Build();

    public override void Init(Building building)
    {
        base.Init(building);
        building.TimeChanged += Building_TimeChangedHandler;
        building.StateChanged += Building_StateChangedHandler;
        // Fills the slider and price at once, without waiting for the first time event.
        Building_TimeChangedHandler(building, new(building.countdownElapsed, 0, total));
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        if (building == null)
            return;
        building.TimeChanged -= Building_TimeChangedHandler;
        building.StateChanged -= Building_StateChangedHandler;
    }

    void Building_TimeChangedHandler(Building sender, BuildingEvent.TimeEventArgs args)
    {
        (slider.Max, slider.value) = (args.totalTime, args.elapsedTime);
        slider.OnValueChanged(slider.value);
        gemButton.Show(skipGemCost);
    }

    void Building_StateChangedHandler(Building sender, BuildingEvent.StateArgs args)
    {
        if (args.newState == Building.State.underConstruction)
            return;
        SceneObject.Active = false;
        sender.DeSelect();
    }

    void FinishConstruction()
    {
        // A negative cost becomes 0, so FinishCreate never reports negative gems.
        var price = Math.Max(0, skipGemCost);
        // Held locally because FinishCreate changes the state, which hides this bar before
        // DeSelect runs.
        var site = building;
        // False also after a first click that only asks for confirmation.
        if (!gemButton.Pay(price, Player.ResourceUpdateEvent.ConstructionSkipWithGem))
            return;
        site.FinishCreate(price, setToOpening: true);
        site.DeSelect();
    }
}
