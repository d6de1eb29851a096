namespace Pellorin.Players;

/// <summary>An amount of one item type that the player receives, for example as a reward.</summary>
/// <param name="bonus">The additional part that the player receives, such as 0.2 for 20 % more.</param>
public sealed class Outcome(Product product, int count, float bonus = 0) : Requirement(product, count)
{
    public Outcome(int productType, int count, float bonus = 0) : this(new Product(productType), count, bonus)
    {
    }

    /// <param name="map">A map of the game rules with the entries "name" and "value".</param>
    public Outcome(OrderedDictionary<string, Variant> map, float bonus = 0)
        : this(new Product(map["name"].AsString), map["value"].AsInt, bonus)
    {
    }

    /// <param name="value">An object of the server's JavaScript program with the properties "type" and "value".</param>
    public Outcome(JsScriptValue value, float bonus = 0) : this(value["type"].AsInt(), value["value"].AsInt(), bonus)
    {
    }

    public float bonus { get; set; } = bonus;

    /// <summary>The number of items that the player receives, including the bonus.</summary>
    /// <remarks>
    /// The bonus is rounded down to whole items. A small tolerance makes up for bonuses such as 0.7, which are slightly smaller as a float.
    /// </remarks>
    public int total => count + (int)Math.Round(count * (double)bonus - 0.499);
}
