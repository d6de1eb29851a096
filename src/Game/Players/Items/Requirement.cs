namespace Pellorin.Players;

/// <summary>An amount of one item type, for example as part of a price.</summary>
public class Requirement(Product product, int count)
{
    public Requirement(string productName, int count) : this(new Product(productName), count)
    {
    }

    public Requirement(int productType, int count) : this(new Product(productType), count)
    {
    }

    public Requirement(KeyValuePair<int, int> typeAndCount) : this(typeAndCount.Key, typeAndCount.Value)
    {
    }

    /// <param name="map">A map of the game rules with the entries "name" and "value".</param>
    public Requirement(OrderedDictionary<string, Variant> map) : this(map["name"].AsString, map["value"].AsInt)
    {
    }

    /// <param name="value">
    /// An object of the server's JavaScript program with the properties "type" and "value". Both must be numbers; anything else causes an
    /// exception.
    /// </param>
    public Requirement(JsScriptValue value) : this(value["type"].AsInt(), value["value"].AsInt())
    {
    }

    public Product product { get; } = product;
    public int count { get; } = count;
    public string name => product.name;
    public int value => count;

    /// <summary>Whether the player has at least the required amount of this item.</summary>
    public bool enough => product.numAvailables >= count;

    /// <summary>The part of the required amount that the player lacks. Meaningless if the player has enough.</summary>
    public Requirement missing => new(name, count - product.numAvailables);

    /// <summary>The value of the required amount of this item in money.</summary>
    /// <remarks>Meaningless for gems, which have no price in money.</remarks>
    public int price => unchecked(product.price * count);

    /// <summary>Returns how many gems the player must pay to buy the required amount of this item.</summary>
    public int ToGems() => ScriptEngine.instance!.EvaluateFormula("pearl_missing_resource",
        ("n", name), ("c", count), ("p", product.price)).AsInt;
}
