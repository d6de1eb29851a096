using AnimationState = Pellorin.Map.ShipElement.AnimationState;

namespace Pellorin.Map;

/// <summary>Displays a ship on the map, and moves it to the harbor and away again.</summary>
/// <remarks>
/// The ship flies to the harbor when its state changes to open, and away when its state changes to closing. The game rules define its path.
/// </remarks>
public abstract class ShipDecorator : MapElementDecorator
{
    int stepsCount, animationTime;
    bool initialized;
    Vector3 goingPathDestination;
    List<Vector3> commingPath = [];

    /// <summary>Raised when a ship is ready to be sent to the harbor.</summary>
    /// <remarks>
    /// From then on, the ship reacts to state changes. The event is static and outlives a session, so listeners must unsubscribe
    /// themselves.
    /// </remarks>
    public static event Action<ShipDecorator>? OwnerListenerAdded;

    /// <summary>The position at the harbor where the ship stops after its arrival.</summary>
    public Vector3 Berth
    {
        get
        {
            GetPathCoordinates();
            return commingPath[^1];
        }
    }

    public ShipElement shipElement => (ShipElement)owner;

    /// <summary>The name by which the game rules identify the ship.</summary>
    string Instance => shipElement.typeString;

    public override void Refresh()
    {
        base.Refresh();
        shipElement.RefreshData();
    }

    protected override void AddOwnerListeners()
    {
        base.AddOwnerListeners();
        shipElement.StateChanged += ShipElement_StateChangeHandler;
        OwnerListenerAdded.Raise(handler => handler(this));
    }

    protected override void RemoveOwnerListeners()
    {
        base.RemoveOwnerListeners();
        shipElement.StateChanged -= ShipElement_StateChangeHandler;
    }

    /// <summary>Does nothing, because ships keep the drawing order that their template has set.</summary>
    protected override void SetSortOrder(bool isStationary)
    {
    }

    protected virtual void ShipElement_StateChangeHandler(ShipElement sender, ShipEvents.ShipElementStateChangeArgs args)
    {
        GetPathCoordinates();
        if (args.newState == AnimationState.open)
        {
            Transform.Position = commingPath[0];
            skeletonAnimation?.IsShown = true;
            MoveAlongPath(commingPath, AnimationState.open);
        }
        else if (args is { oldState: AnimationState.open, newState: AnimationState.closing })
        {
            RemoveOwnerListeners();
            skeletonAnimation?.Skeleton?.ScaleX = -1; // The ship turns around, because it would fly backwards otherwise.
            var place = Transform.Position with { Y = 0 };
            MoveAlongPath(AnimatedMapElementsManager.CreatePath(place, goingPathDestination, stepsCount), AnimationState.closed);
        }
        skeletonAnimation?.SetAnimation(shipElement.state == AnimationState.closing ? "closing" : "open", true);
    }

    void GetPathCoordinates()
    {
        if (initialized)
            return;
        initialized = true;
        (stepsCount, animationTime) = (Ask("stepsCount"), Ask("animationTime"));
        var berth = Point("CommingPathDestination");
        var way = GetWayPastLand();
        goingPathDestination = Point("GoingPathDestination") + way;
        commingPath = AnimatedMapElementsManager.CreatePath(Point("CommingPathOrigin") + way, berth + way, stepsCount);

        // The player may have bought the land at the ship's usual position. Then the whole path moves until it is clear of the land.
        Vector3 GetWayPastLand()
        {
            var (tile, moved) = (_tileManager2.tilesData.tileSize, Vector3.Zero);
            while (_sceneManager.land.FirstOrDefault(IsBelow) is { } square)
                moved.X -= square.size.x * tile;
            return moved;

            bool IsBelow(Platform square) => Vector3.Abs(berth + moved - square.Transform.Position) is var distance
                && distance.X < square.size.x * tile / 2 && distance.Z < square.size.z * tile / 2;
        }
    }

    void MoveAlongPath(List<Vector3> path, AnimationState end)
    {
        App.Tweens.Stop(SceneObject);
        App.Tweens.MoveAlong(SceneObject, path, animationTime, onEnd: () => shipElement.ChangeState(end));
    }

    Vector3 Point(string name) => new(Ask(Instance + name + "X"), 0, Ask(Instance + name + "Z"));

    int Ask(string name) => _scriptEngine.GetVariable("@" + name, new(Instance)).AsInt;
}
