namespace Pellorin.Players;

/// <summary>A list of items that the player receives, for example for a purchase or an achievement.</summary>
public sealed class Outcomes : List<Outcome>
{
    public Outcomes()
    {
    }

    /// <param name="map">A map of the game rules. Each value is a map with the entries "name" and "value". The keys are ignored.</param>
    public Outcomes(OrderedDictionary<string, Variant> map, float bonus = 0)
        : base(map.Values.Select(value => new Outcome(value.AsMap!, bonus)))
    {
    }

    /// <param name="array">An array of the server's JavaScript program. Its objects have the properties "type" and "value".</param>
    public Outcomes(JsScriptValue array, float bonus = 0) : base(array.Items.Select(value => new Outcome(value, bonus)))
    {
    }

    /// <summary>The total number of items of all types in the list, without the bonus.</summary>
    public int sum => this.Sum(outcome => outcome.count);
}
