namespace Pellorin.Buildings;

/// <summary>An item that a factory offers to make: a row of its screen.</summary>
public sealed record FactoryItemRendererData(Factory2 factory, Product product);
