namespace Pellorin.Trade;

/// <summary>Shows the ships of one type on the map, and creates the next ship when the current one leaves.</summary>
/// <remarks>There can be two ships: the one that is leaving, and the next one, which is invisible until it arrives.</remarks>
/// <param name="template">The name of the template that creates a ship.</param>
public abstract class ShipMovementManager(string template) : LoadingStateHandler
{
    readonly List<ShipElement> shipList = [];

    public ShipElement? CurrentShip => shipList.LastOrDefault();

    public IReadOnlyList<ShipElement> Ships => shipList;

    protected override Task OnLoaderKilled()
    {
        if (!AppController.MAP_VISIT)
        {
            AddListeners();
            InitiateFirstShip();
        }
        return base.OnLoaderKilled();
    }

    protected abstract void AddListeners();

    public void InitiateFirstShip()
    {
        var made = ResourceManager.InstantiatePrefab(template, ResourceManager.PrefabType.buildings)!;
        var ship = made.Get<ShipElement>()!;
        ship.StateChanged += Ship_StateChangedHandler;
        shipList.Add(ship);
        SceneObject.Add(made);
    }

    void Ship_StateChangedHandler(ShipElement sender, ShipEvents.ShipElementStateChangeArgs args)
    {
        if (args.newState == ShipElement.AnimationState.closing)
            InitiateFirstShip();
        if (args.newState != ShipElement.AnimationState.closed || args.oldState == ShipElement.AnimationState.none)
            return;
        sender.StateChanged -= Ship_StateChangedHandler;
        shipList.Remove(sender);
        sender.SceneObject.Destroy();
    }
}
