/*
 * Checks how script values are converted to C# types. Each case runs a source text in an empty
 * program and passes the resulting value to Check, which compares either the converted value or
 * the message of the exception.
 */
namespace Pellorin.Scripting;

public class JsScriptExtensionsTests : JsScriptTest
{
    /// <summary>
    /// Numbers are cut towards zero and then wrap around at 32 bits: 4294967297 is 2^32 + 1 and
    /// gives 1. The array [5] is rejected although its text in the message is '5'.
    /// </summary>
    [Theory]
    [InlineData("3.9", 3)]
    [InlineData("-3.9", -3)]
    [InlineData("4294967297", 1)]
    [InlineData("NaN", 0)]
    [InlineData("'5'", "JsValue '5' is not a number")]
    [InlineData("undefined", "JsValue 'undefined' is not a number")]
    [InlineData("[5]", "JsValue '5' is not a number")]
    public void AsInt_truncates_numbers_and_rejects_other_types(string source, object expected) =>
        Check(source, value => value.AsInt(), expected);

    [Theory]
    [InlineData("'5'", "5")]
    [InlineData("5", "JsValue '5' is not a string")]
    public void AsString_accepts_only_strings(string source, object expected) => Check(source, value => value.AsString(), expected);

    [Theory]
    [InlineData("''", false)]
    [InlineData("NaN", false)]
    [InlineData("null", false)]
    [InlineData("'0'", true)]
    [InlineData("[]", true)]
    [InlineData("() => 1", true)]
    public void ToBoolean_follows_the_rules_of_JavaScript(string source, object expected) =>
        Check(source, value => value.ToBoolean(), expected);

    [Fact]
    public void AsFloat_returns_the_nearest_float() => Check("0.1", value => value.AsFloat(), 0.1f);

    static void Check(string source, Func<JsScriptValue, object> convert, object expected)
    {
        Install("");
        var value = Run(source);
        // The conversion runs a second time if the first one did not throw. The values are
        // compared as objects, so a result of the wrong type, such as a double for 0.1f, also
        // fails.
        Assert.Equal(expected, Xunit.Record.Exception(() => convert(value))?.Message ?? convert(value));
    }
}
