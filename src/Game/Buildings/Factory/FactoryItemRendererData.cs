namespace Pellorin.Buildings;

/// <summary>
/// A row on a factory's screen: a product that the factory can make, or the tool with which the player collects the finished product.
/// </summary>
public sealed record FactoryItemRendererData(Factory2 factory, Product product);
