namespace Pellorin.Map;

/// <summary>A square of land that belongs to the player. The city consists of such squares, which float in space.</summary>
public sealed class Platform : Land
{
    public override bool Select(bool holdSelect)
    {
        DispatchSelectEvent(true, false);
        return true;
    }
}
