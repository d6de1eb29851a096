namespace Pellorin.Scripting;

/// <summary>An immutable value in the game rules: a number, a text, a boolean, a map, or no value at all.</summary>
/// <remarks>
/// The default is no value. Reading a number, a text or a boolean from it throws an exception. A text that contains a number can be used as
/// a number.
/// </remarks>
public readonly struct Variant : IEquatable<Variant>, IComparable<Variant>, IComparable
{
    static readonly object Number = typeof(double), Truth = typeof(bool), NullText = typeof(string);

    // A marker for the type (Number, Truth or NullText), or the text or map itself. Null if there is no value.
    readonly object? content;
    readonly double number;

    public Variant(int number) : this((double)number) { }

    public Variant(double number) => (content, this.number) = (Number, number);

    public Variant(string? text) => content = text ?? NullText;

    public Variant(bool truth) => (content, number) = (Truth, truth ? 1 : 0);

    /// <summary>Creates a value that contains the given map, without copying it.</summary>
    public Variant(OrderedDictionary<string, Variant> map) => content = map;

    public static implicit operator Variant(int number) => new(number);

    public static implicit operator Variant(double number) => new(number);

    public static implicit operator Variant(string text) => new(text);

    public bool HasValue => content != null;

    public bool IsNumeric => content == Number || content is string text && TryRead(text, out _);

    public bool IsMap => content is OrderedDictionary<string, Variant>;

    public OrderedDictionary<string, Variant>? AsMap => content as OrderedDictionary<string, Variant>;

    /// <summary>The value as an integer, rounded toward zero and limited to the range of an int.</summary>
    /// <remarks>0 for NaN.</remarks>
    public int AsInt => (int)AsDouble;

    public float AsFloat => (float)AsDouble;

    public double AsDouble => content == Number ? number : ReadNumber();

    /// <summary>The value as text, or null if the value was created from a null string.</summary>
    public string AsString => content switch
    {
        string text => text,
        null => throw NoValue(),
        _ when content == Number => Write(number),
        _ when content == Truth => AsBool ? "true" : "false",
        _ when content == NullText => null!,
        _ => "",
    };

    /// <summary>The value as a boolean, where a text is true only if it is "true".</summary>
    public bool AsBool => content switch
    {
        string text => text.AsSpan().Trim().Equals("true", StringComparison.OrdinalIgnoreCase),
        null => throw NoValue(),
        _ => number != 0,
    };

    public static Variant operator +(Variant a, Variant b) => new(Operand(a) + Operand(b));

    public static Variant operator -(Variant a, Variant b) => new(Operand(a) - Operand(b));

    public static Variant operator *(Variant a, Variant b) => new(Operand(a) * Operand(b));

    public static Variant operator /(Variant a, Variant b) => new(Operand(a) / Operand(b));

    /// <summary>Raises a number to a power, as the operator "^" does in the game rules.</summary>
    public static Variant operator ^(Variant a, Variant b) => new(Math.Pow(Operand(a), Operand(b)));

    public static bool operator <(Variant a, Variant b) => a.CompareTo(b) < 0;

    public static bool operator <=(Variant a, Variant b) => a.CompareTo(b) <= 0;

    public static bool operator >(Variant a, Variant b) => a.CompareTo(b) > 0;

    public static bool operator >=(Variant a, Variant b) => a.CompareTo(b) >= 0;

    /// <summary>Compares two values as numbers.</summary>
    /// <remarks>NaN counts as equal to every number.</remarks>
    public int CompareTo(Variant other)
    {
        if (!other.HasValue)
            return 1;
        if (!IsNumeric || !other.IsNumeric)
            throw new ArgumentException("Only numeric variants can be compared.");
        double a = AsDouble, b = other.AsDouble;
        return a > b ? 1 : a < b ? -1 : 0;
    }

    public int CompareTo(object? other) => CompareTo(Unbox(other));

    /// <summary>Whether both values have the same text, or both are empty.</summary>
    public bool Equals(Variant other) =>
        HasValue && other.HasValue ? AsString == other.AsString : HasValue == other.HasValue;

    /// <summary>Whether both values are equal numbers or booleans, or contain the same text or map object.</summary>
    /// <remarks>Faster than <see cref="Equals(Variant)"/>, but returns false for equal texts in different objects.</remarks>
    public bool IsSame(Variant other) => content == other.content && number.Equals(other.number);

    public override bool Equals(object? other) => Equals(Unbox(other));

    public override int GetHashCode() => HasValue ? AsString?.GetHashCode() ?? 0 : 0;

    public override string ToString() => HasValue ? AsString : "";

    double ReadNumber() => content switch
    {
        string text => TryRead(text, out var number) ? number : 0,
        null => throw NoValue(),
        _ => number,
    };

    static Variant Unbox(object? other) => other switch
    {
        null => default,
        Variant variant => variant,
        _ => throw new ArgumentException("Object is not a Variant."),
    };

    static double Operand(Variant value) => value.IsNumeric
        ? value.AsDouble
        : throw new ArgumentException("Only numeric variants support mathematical operations.");

    // TryParse accepts more than the game rules do: "nan", "infinity" and "+Infinity", and 1e999 as an infinite number. The second
    // condition rejects these texts.
    static bool TryRead(string text, out double number) =>
        double.TryParse(text, out number)
        && (double.IsFinite(number) || text.AsSpan().Trim() is "NaN" or "Infinity" or "-Infinity");

    static string Write(double number) =>
        number == (int)number ? ((int)number).ToString() : number.ToString("G15"); // This also writes minus zero as "0".

    static InvalidOperationException NoValue() => new("The rules gave no value where one is needed.");
}
