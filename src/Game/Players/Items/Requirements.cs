namespace Pellorin.Players;

/// <summary>A list of items with their amounts, for example the price of a building.</summary>
public class Requirements : List<Requirement>
{
    public Requirements()
    {
    }

    /// <param name="map">A map of the game rules. Each value is a map with the entries "name" and "value". The keys are ignored.</param>
    public Requirements(OrderedDictionary<string, Variant> map) : base(map.Values.Select(value => new Requirement(value.AsMap!)))
    {
    }

    /// <param name="counts">The numbers of the item types, each with the required amount.</param>
    public Requirements(IReadOnlyDictionary<int, int> counts) : base(counts.Select(entry => new Requirement(entry)))
    {
    }

    /// <summary>The total number of items of all types in the list.</summary>
    public int sum => this.Sum(requirement => requirement.count);

    /// <summary>Whether the items in the list cost nothing, because the list is empty or all its items have no value.</summary>
    public bool free => sum == 0 || TotalValue == 0;

    public int price => unchecked((int)TotalValue);

    /// <summary>Whether the player has all the items in the required amounts.</summary>
    public bool enough => TrueForAll(requirement => requirement.enough);

    /// <summary>Returns how many gems the player must pay to buy all the items in the list, including the money.</summary>
    public int ToGems() => free ? 0 : (int)Math.Min(int.MaxValue, this.Sum(requirement => (long)requirement.ToGems()));

    // A gem is worth the largest int value. In 32 bits the value of a few gems and some money could overflow to 0, and the list would count
    // as free.
    long TotalValue => this.Sum(requirement => (long)requirement.product.price * requirement.count);
}
