namespace Pellorin.Map;

/// <summary>Displays the gull that flies above the lighthouse.</summary>
/// <remarks>The gull does not react when the lighthouse is selected.</remarks>
public sealed class BirdDecorator : MapElementDecorator
{
    protected override void OnStarted()
    {
    }

    protected override void OnDestroyed()
    {
    }
}
