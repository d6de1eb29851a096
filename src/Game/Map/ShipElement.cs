namespace Pellorin.Map;

/// <summary>A ship on the map, which the player can select from the moment it appears until it starts to leave.</summary>
/// <remarks>During this time, the ship's state is open.</remarks>
public abstract class ShipElement : MapElement
{
    public enum AnimationState { none = -1, open = 2, closing = 3, closed = 4 }

    ShipEvents.ShipElementStateChange? stateChanged;

    public event ShipEvents.ShipElementStateChange? StateChanged
    {
        add => Subscribers.AddOnce(ref stateChanged, value);
        remove => Subscribers.Remove(ref stateChanged, value);
    }

    /// <summary>The portal behind the ship, or null for a ship without a portal.</summary>
    /// <remarks>The portal is visible only while the ship's state is open.</remarks>
    public SceneObject? portalObject { get; init; }

    public Collider? capsuleColider { get; init; }

    public AnimationState oldState { get; private set; } = AnimationState.none;

    public AnimationState state
    {
        get;
        set
        {
            field = value;
            portalObject?.Active = value == AnimationState.open;
            capsuleColider?.Enabled = value == AnimationState.open;
        }
    } = AnimationState.none;

    public Harbor? harbor => _sceneManager.mapElements.Get<Harbor>(Type.harbor);

    public AnimationState GetState() => state;

    public virtual void ChangeState(AnimationState newState)
    {
        oldState = state;
        state = newState;
        if (newState != oldState)
            stateChanged.Raise(handler => handler(this, new(newState, oldState)));
    }

    public virtual void RefreshData()
    {
    }

    public override bool Select(bool holdSelect)
    {
        if (state != AnimationState.open)
            return false;
        if (AppController.MAP_VISIT)
        {
            DispatchSelectEvent(true, false);
            return false;
        }
        if (IsLockedForTraining())
            return false;
        DispatchSelectEvent(true, true);
        return true;
    }
}
