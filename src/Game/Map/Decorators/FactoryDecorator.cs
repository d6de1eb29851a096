namespace Pellorin.Map;

/// <summary>Shows a factory and what it is doing.</summary>
public class FactoryDecorator : BodyDecorator
{
    protected override void OnStarted()
    {
        hasSelectGlow = true;
        base.OnStarted();
    }
}
