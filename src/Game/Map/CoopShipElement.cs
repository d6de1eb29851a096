namespace Pellorin.Map;

/// <summary>The ship that tribes load together.</summary>
public sealed class CoopShipElement : ShipElement;
