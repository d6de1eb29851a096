namespace Pellorin.Players;

/// <summary>An amount of one item kind that the player gets.</summary>
/// <param name="bonus">The part of it that comes on top.</param>
public sealed class Outcome(Product product, int count, float bonus = 0) : Requirement(product, count)
{
    public Outcome(int productType, int count, float bonus = 0) : this(new Product(productType), count, bonus)
    {
    }

    /// <param name="map">A map of the rules: "name" and "value".</param>
    public Outcome(OrderedDictionary<string, Variant> map, float bonus = 0)
        : this(new Product(map["name"].AsString), map["value"].AsInt, bonus)
    {
    }

    /// <param name="value">An object of the script program: "type" and "value".</param>
    public Outcome(JsScriptValue value, float bonus = 0) : this(value["type"].AsInt(), value["value"].AsInt(), bonus)
    {
    }

    public float bonus { get; set; } = bonus;

    /// <summary>With the bonus, of which only whole items count.</summary>
    public int total => count + (int)Math.Round(count * (double)bonus - 0.499); // 0.2 is a little more or less than that
}
