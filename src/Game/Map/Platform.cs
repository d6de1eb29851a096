namespace Pellorin.Map;

/// <summary>A square of land that belongs to the player.</summary>
/// <remarks>The city consists of such squares, which float in space.</remarks>
public sealed class Platform : Land
{
    public override bool Select(bool holdSelect)
    {
        DispatchSelectEvent(true, false);
        return true;
    }
}
