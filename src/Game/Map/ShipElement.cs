namespace Pellorin.Map;

/// <summary>A ship that can be touched.</summary>
public abstract class ShipElement : MapElement
{
    public enum AnimationState { none = -1, open = 2, closing = 3, closed = 4 }
}
