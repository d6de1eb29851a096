namespace Pellorin.Ui;

/// <summary>
/// A building's screen with buttons that switch to the next and the previous building of the same group, such as the next field.
/// </summary>
public class LinkedMapElementScreen : MapElementScreen
{
    MapElement? startingMapElement;

    public Button? nextButton { get; internal set; }
    public Button? previousButton { get; internal set; }

    protected override Task OnCreated()
    {
        if (nextButton != null)
            nextButton.Clicked += GotoNextOwner;
        if (previousButton != null)
            previousButton.Clicked += GotoPrevOwner;
        return base.OnCreated();
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        var hasOthers = owner != null && _player.buildingCount.CountGroup(owner.type) > 1;
        foreach (var button in (Button?[])[nextButton, previousButton])
            if (button != null)
                button.SceneObject.Active = hasOthers;
    }

    public virtual void GotoNextOwner() => GotoNextOwnerWithConfirmation();

    /// <summary>
    /// Switches the screen to the next building of the same group, such as the next field, and returns whether there was one.
    /// </summary>
    public virtual bool GotoNextOwnerWithConfirmation() => GoTo(isNext: true);

    public virtual void GotoPrevOwner() => GotoPrevOwnerWithConfirmation();

    /// <summary>
    /// Switches the screen to the previous building of the same group, such as the previous field, and returns whether there was one.
    /// </summary>
    public virtual bool GotoPrevOwnerWithConfirmation() => GoTo(isNext: false);

    public MapElement? GetNeighbourTab(MapElement me, bool isNext)
    {
        startingMapElement = me;
        return GetNeghbourByRecursive(me, isNext);
    }

    /// <summary>Returns the next or previous building in the group of the given building, or null if there is no other building.</summary>
    /// <remarks>Skips buildings under construction. The search ends when it gets back to the building where it started.</remarks>
    public virtual MapElement? GetNeghbourByRecursive(MapElement me, bool isNext)
    {
        for (var left = _sceneManager.mapElements.Count; left > 0; left--)
        {
            me = _sceneManager.mapElements.GetNext(me, isNext);
            if (me == startingMapElement)
                return null;
            if (me is Building { state: Building.State.normal })
                return me;
        }
        return null;
    }

    bool GoTo(bool isNext)
    {
        if (owner == null || GetNeighbourTab(owner, isNext) is not { } neighbour)
            return false;
        var old = owner;
        Closed();
        // Selecting the neighbor opens its screen, which is this same object with a new owner.
        neighbour.Select(holdSelect: false);
        if (opened && owner == old)
        {
            // The neighbor has opened no screen, for example because the warehouse has no space for its finished product. The screen
            // therefore keeps the old building.
            neighbour.DeSelect();
            Set(null);
        }
        return true;
    }
}
