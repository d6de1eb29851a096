/*
 * Checks how a Context reads and writes the properties of an object by name. Owner passes its two
 * IContext calls on to a new Context around itself, so the values stay in the owner. xUnit creates
 * a new test object for each case, so a write in one case cannot change what another one reads.
 */
namespace Pellorin.Scripting;

public class ContextTests
{
    readonly Owner owner = new() { Inner = new() { Text = "in" } };

    class Ancestor
    {
        public int Inherited { get; set; } = 1;
    }

    sealed class Owner : Ancestor, IContext
    {
        public long Id { get; set; } = 1L << 40;
        public float Size { get; set; }
        public string? Text { get; set; }
        public bool Locked { get; set; } = true;
        public int Count => 3;
        public Dictionary<string, int> Stock { get; } = new() { ["wood.red"] = 2 };
        public Dictionary<string, bool> Flags { get; } = [];
        public Dictionary<int, string> Numbered { get; } = new() { [1] = "one" };
        public Owner? Inner { get; set; }

        public Variant getVariable(string name) => new Context(this).getVariable(name);

        public void setVariable(string name, Variant value) => new Context(this).setVariable(name, value);
    }

    /// <summary>
    /// The text after the first dot is the whole key, so "Stock.wood.red" finds the entry
    /// "wood.red". A bool, a dictionary with int keys, a wrong letter case and a missing key give a
    /// variant without a value, not an exception.
    /// </summary>
    [Theory]
    [InlineData("Inherited", "1")]
    [InlineData("Id", "1099511627776")]
    [InlineData("Count", "3")]
    [InlineData("Stock.wood.red", "2")]
    [InlineData("Inner.Text", "in")]
    [InlineData("Text", null)]
    [InlineData("Locked", null)]
    [InlineData("count", null)]
    [InlineData("Stock.iron", null)]
    [InlineData("Numbered.1", null)]
    public void Properties_are_read_by_exact_name(string name, string? value)
    {
        var read = owner.getVariable(name);
        Assert.Equal(value, read.HasValue ? read.AsString : null);
    }

    [Fact]
    public void Written_values_are_converted_to_the_type_of_the_property()
    {
        foreach (var name in new[] { "Inherited", "Id", "Size", "Text", "Locked", "Stock.iron", "Flags.on", "Inner.Size" })
            owner.setVariable(name, new(3.7));

        // 3.7 is cut to 3 for an int, also in the new Stock entry. Writes to the long, the bool
        // and the dictionary of bools are ignored without an error.
        Assert.Equal((3, 1L << 40, 3.7f, "3.7", true), (owner.Inherited, owner.Id, owner.Size, owner.Text, owner.Locked));
        Assert.Equal((3, 0, 3.7f), (owner.Stock["iron"], owner.Flags.Count, owner.Inner!.Size));
    }

    [Theory]
    [InlineData("Missing")]
    [InlineData("Missing.x")]
    [InlineData("Count")]
    [InlineData("Text.x")]
    public void Writing_a_missing_or_read_only_property_throws(string name) =>
        Assert.Contains(name.Split('.')[0], Assert.Throws<ArgumentException>(() => owner.setVariable(name, new(1))).Message);
}
