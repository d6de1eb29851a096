namespace Pellorin.Ui;

/// <summary>A building's screen with buttons that lead to the next and the previous building of its group.</summary>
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

    /// <returns>Whether there is another building to go to.</returns>
    public virtual bool GotoNextOwnerWithConfirmation() => GoTo(isNext: true);

    public virtual void GotoPrevOwner() => GotoPrevOwnerWithConfirmation();

    /// <inheritdoc cref="GotoNextOwnerWithConfirmation"/>
    public virtual bool GotoPrevOwnerWithConfirmation() => GoTo(isNext: false);

    public MapElement? GetNeighbourTab(MapElement me, bool isNext)
    {
        startingMapElement = me;
        return GetNeghbourByRecursive(me, isNext);
    }

    /// <summary>Skips buildings under construction. Null once the search is back where it began.</summary>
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
        neighbour.Select(holdSelect: false); // opens its screen, which is this one
        if (opened && owner == old)
        {
            neighbour.DeSelect(); // the warehouse has no room for what it gives first
            Set(null);
        }
        return true;
    }
}
