namespace Pellorin.Map;

/// <summary>A square of the city's land, which floats in space.</summary>
public sealed class Platform : Land
{
    public override bool Select(bool holdSelect)
    {
        DispatchSelectEvent(true, false);
        return true;
    }
}
