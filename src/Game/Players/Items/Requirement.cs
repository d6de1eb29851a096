namespace Pellorin.Players;

/// <summary>An amount of one item kind.</summary>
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

    /// <param name="map">A map of the rules: "name" and "value".</param>
    public Requirement(OrderedDictionary<string, Variant> map) : this(map["name"].AsString, map["value"].AsInt)
    {
    }

    /// <param name="value">An object of the script program: "type" and "value". Anything but numbers is an error.</param>
    public Requirement(JsScriptValue value) : this(value["type"].AsInt(), value["value"].AsInt())
    {
    }

    public Product product { get; } = product;
    public int count { get; } = count;
    public string name => product.name;
    public int value => count;

    /// <summary>The player has that many.</summary>
    public bool enough => product.numAvailables >= count;

    /// <summary>In money. For gems, which have no price, the number means nothing.</summary>
    public int price => unchecked(product.price * count);

    /// <summary>The gems for which the whole amount can be bought.</summary>
    public int ToGems() => ScriptEngine.instance!.EvaluateFormula("pearl_missing_resource",
        ("n", new(name)), ("c", new(count)), ("p", new(product.price))).AsInt;
}
