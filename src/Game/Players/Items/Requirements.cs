namespace Pellorin.Players;

/// <summary>Amounts of several item kinds.</summary>
public class Requirements : List<Requirement>
{
    public Requirements()
    {
    }

    /// <param name="map">A map of the rules. Each value is a map itself, with "name" and "value"; the keys say nothing.</param>
    public Requirements(OrderedDictionary<string, Variant> map) : base(map.Values.Select(value => new Requirement(value.AsMap!)))
    {
    }

    /// <param name="counts">From the numbers of item kinds to their counts.</param>
    public Requirements(IReadOnlyDictionary<int, int> counts) : base(counts.Select(entry => new Requirement(entry)))
    {
    }

    /// <summary>How many items, whatever their kind.</summary>
    public int sum => this.Sum(requirement => requirement.count);

    /// <summary>Takes nothing of worth.</summary>
    public bool free => sum == 0 || Worth == 0;

    public int price => unchecked((int)Worth);

    /// <summary>The player has it all.</summary>
    public bool enough => TrueForAll(requirement => requirement.enough);

    /// <summary>The gems for which it all can be bought, the money included.</summary>
    public int ToGems() => free ? 0 : (int)Math.Min(int.MaxValue, this.Sum(requirement => (long)requirement.ToGems()));

    // A gem counts as the largest int, so a few of them and some money would come to nothing in 32 bits.
    long Worth => this.Sum(requirement => (long)requirement.product.price * requirement.count);
}
