namespace Pellorin.Map;

/// <summary>A gull that circles above its owner. It does not care what happens to that.</summary>
public sealed class BirdDecorator : MapElementDecorator
{
    protected override void OnStarted()
    {
    }

    protected override void OnDestroyed()
    {
    }
}
