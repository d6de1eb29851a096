namespace Pellorin.Map;

/// <summary>Where travellers hang their orders.</summary>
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
