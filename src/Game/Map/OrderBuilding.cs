namespace Pellorin.Map;

/// <summary>The order station, the building where customers leave their orders. Selecting it opens the order screen.</summary>
public sealed class OrderBuilding : Building
{
    public override bool Select(bool holdSelect)
    {
        var isSelected = base.Select(holdSelect);
        if (isSelected && !holdSelect)
            _navigator.Push(Navigator.ScreenType.order, new(this, null));
        return isSelected;
    }
}
