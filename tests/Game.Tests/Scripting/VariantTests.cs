/*
 * Checks how a Variant converts between numbers, texts and truth values, and how it calculates,
 * compares and tests for equality. One table covers the conversions, and the other tests cover
 * operators and the Variant without a value.
 */
namespace Pellorin.Scripting;

public class VariantTests
{
    /// <summary>
    /// AsInt cuts off the fraction towards zero, stops at the limits of int and gives 0 for NaN.
    /// Texts of numbers have at most 15 significant digits. A text is true only if it reads "true",
    /// regardless of case and outer spaces, so "1" is false although the number 1 is true. Numeric
    /// texts may have spaces, thousands separators and exponents: " -1,000.5e1 " is -1000.5 * 10 =
    /// -10005.
    /// </summary>
    public static TheoryData<Variant, int, double, string?, bool, bool> Values => new()
    {
        // Columns: value, AsInt, AsDouble, AsString, AsBool, IsNumeric.
        { new(5), 5, 5, "5", true, true },
        { new(0), 0, 0, "0", false, true },
        { new(int.MinValue), int.MinValue, int.MinValue, "-2147483648", true, true },
        { new(-2.9), -2, -2.9, "-2.9", true, true },
        { new(-0.0), 0, 0, "0", false, true },
        { new(1 / 3.0), 0, 1 / 3.0, "0.333333333333333", true, true },
        { new(0.1f), 0, 0.1f, "0.100000001490116", true, true },
        { new(0.0001), 0, 0.0001, "0.0001", true, true },
        { new(0.00001), 0, 0.00001, "1E-05", true, true },
        { new(123456789012345.0), int.MaxValue, 123456789012345, "123456789012345", true, true },
        { new(1e15), int.MaxValue, 1e15, "1E+15", true, true },
        { new(1e20), int.MaxValue, 1e20, "1E+20", true, true },
        { new(-1e20), int.MinValue, -1e20, "-1E+20", true, true },
        { new(double.NaN), 0, double.NaN, "NaN", true, true },
        { new(double.PositiveInfinity), int.MaxValue, double.PositiveInfinity, "Infinity", true, true },
        { new(true), 1, 1, "true", true, false },
        { new(false), 0, 0, "false", false, false },
        { new([]), 0, 0, "", false, false },

        { new("12.7"), 12, 12.7, "12.7", false, true },
        { new("1"), 1, 1, "1", false, true },
        { new(" -1,000.5e1 "), -10005, -10005, " -1,000.5e1 ", false, true },
        { new("-Infinity"), int.MinValue, double.NegativeInfinity, "-Infinity", false, true },
        { new("NaN"), 0, double.NaN, "NaN", false, true },
        { new("nan"), 0, 0, "nan", false, false },
        { new("infinity"), 0, 0, "infinity", false, false },
        { new("+Infinity"), 0, 0, "+Infinity", false, false },
        { new("1e999"), 0, 0, "1e999", false, false },
        { new("12 bricks"), 0, 0, "12 bricks", false, false },
        { new(""), 0, 0, "", false, false },
        { new("True "), 0, 0, "True ", true, false },
        { new((string?)null), 0, 0, null, false, false },
    };

    [Theory, MemberData(nameof(Values))]
    public void A_value_is_converted_to_all_other_types(Variant value, int asInt, double asDouble, string? asString, bool asBool,
        bool isNumeric)
    {
        // Tuples compare their parts with Equals, for which NaN equals NaN, so the rows with NaN
        // can pass.
        Assert.Equal(
            (asInt, asDouble, asString, asBool, isNumeric),
            (value.AsInt, value.AsDouble, value.AsString, value.AsBool, value.IsNumeric));
    }

    [Fact]
    public void Arithmetic_accepts_only_numeric_values()
    {
        // Division works with fractional numbers, so dividing by zero gives Infinity instead of an
        // exception.
        Assert.Equal("Infinity", (new Variant(1) / new Variant(0)).AsString);
        // The operator ^ means power here, 2 * 2 * 2 = 8, and not the exclusive or of C#.
        Assert.Equal("8", (new Variant("2") ^ new Variant(3)).AsString);
        var error = Assert.Throws<ArgumentException>(() => new Variant(true) + new Variant(1));
        Assert.Equal("Only numeric variants support mathematical operations.", error.Message);
    }

    [Fact]
    public void NaN_is_neither_above_nor_below_a_number()
    {
        Variant nan = new(double.NaN), five = new(5);
        // The operators <= and >= mean "not above" and "not below", so both hold for NaN.
        Assert.True(nan <= five && nan >= five && !(nan < five) && !(nan > five));
        // Null ranks below a value. The cast selects the overload that takes an object.
        Assert.Equal(1, five.CompareTo((object?)null));
        Assert.Equal("Only numeric variants can be compared.", Assert.Throws<ArgumentException>(() => five < new Variant("a")).Message);
        Assert.Equal("Object is not a Variant.", Assert.Throws<ArgumentException>(() => five.CompareTo((object)"5")).Message);
    }

    [Fact]
    public void Values_are_equal_if_their_texts_are_equal()
    {
        // Both have the text "2", while the text "2.0" in the third check stays different. Equal
        // values must also share a hash code.
        Assert.Equal(new Variant(2), new Variant(2.0));
        Assert.Equal(new Variant(2).GetHashCode(), new Variant("2").GetHashCode());
        Assert.NotEqual(new Variant("2.0"), new Variant(2));
        Assert.NotEqual(default, new Variant(""));
    }

    /// <summary>
    /// A Variant without a value is not the same as 0, so callers have to test HasValue first.
    /// </summary>
    [Fact]
    public void Reading_a_variant_without_a_value_throws() => Assert.Throws<InvalidOperationException>(() => default(Variant).AsInt);
}
