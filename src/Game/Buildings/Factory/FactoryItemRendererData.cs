namespace Pellorin.Buildings;

/// <summary>A row of a factory's screen: a product that the factory can make, or the tool that collects the finished product.</summary>
public sealed record FactoryItemRendererData(Factory2 factory, Product product);
