namespace Pellorin.Map;

/// <summary>Displays the gull above the lighthouse. The gull does not react when the lighthouse is selected.</summary>
public sealed class BirdDecorator : MapElementDecorator
{
    protected override void OnStarted()
    {
    }

    protected override void OnDestroyed()
    {
    }
}
