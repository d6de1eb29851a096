namespace Pellorin.Map;

/// <summary>The trade ship on the map. It currently never appears, because it belongs to a league that no server offers yet.</summary>
public sealed class HarborShipElement : ShipElement
{
    public override void RefreshData() => harbor?.harborShip.RefreshData();

    public override bool Select(bool holdSelect)
    {
        if (!base.Select(holdSelect) || harbor is not { } pier)
            return false;
        RefreshData();
        if (state != AnimationState.open)
            return false;
        _navigator.Push(Navigator.ScreenType.harbor, new(pier, null));
        return true;
    }
}
