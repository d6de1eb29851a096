namespace Pellorin.Players;

/// <summary>What the player gets for something.</summary>
public sealed class Outcomes : List<Outcome>
{
    public Outcomes()
    {
    }

    /// <param name="map">A map of the rules. Each value is a map itself, with "name" and "value"; the keys say nothing.</param>
    public Outcomes(OrderedDictionary<string, Variant> map, float bonus = 0)
        : base(map.Values.Select(value => new Outcome(value.AsMap!, bonus)))
    {
    }

    /// <param name="array">Of the script program's objects with "type" and "value".</param>
    public Outcomes(JsScriptValue array, float bonus = 0) : base(array.Items.Select(value => new Outcome(value, bonus)))
    {
    }

    /// <summary>How many items, whatever their kind, without the bonus.</summary>
    public int sum => this.Sum(outcome => outcome.count);
}
