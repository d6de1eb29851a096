namespace Pellorin.Buildings;

/// <summary>The item that a factory is working on.</summary>
public sealed class Producer
{
    /// <summary>Seconds.</summary>
    public int remainingTime { get; set; }
}
