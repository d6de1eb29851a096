namespace Pellorin.Map;

/// <summary>The order station, the building where customers leave their orders.</summary>
/// <remarks>Selecting the building opens the order screen.</remarks>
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
