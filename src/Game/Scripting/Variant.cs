namespace Pellorin.Scripting;

/// <summary>
/// A value of the rules: a number, a text, a truth value, a map, or, by default, no value. It never changes. A text
/// counts as a number where it reads as one. Whoever asks "no value" for a number, a text or its truth gets an error.
/// </summary>
public readonly struct Variant : IEquatable<Variant>, IComparable<Variant>, IComparable
{
    static readonly object Number = typeof(double), Truth = typeof(bool), AbsentText = typeof(string);

    readonly object? _content; // Number, Truth, AbsentText, or the text or map itself; null for no value.
    readonly double number;

    public Variant(int number) : this((double)number) { }

    public Variant(double number) => (_content, this.number) = (Number, number);

    public Variant(string? text) => _content = text ?? AbsentText;

    public Variant(bool truth) => (_content, number) = (Truth, truth ? 1 : 0);

    /// <summary>The map is shared, not copied.</summary>
    public Variant(OrderedDictionary<string, Variant> map) => _content = map;

    public bool HasValue => _content != null;

    public bool IsNumeric => _content == Number || _content is string text && TryRead(text, out _);

    public bool IsMap => _content is OrderedDictionary<string, Variant>;

    public OrderedDictionary<string, Variant>? AsMap => _content as OrderedDictionary<string, Variant>;

    /// <summary>Rounded toward zero and held within the range of an int; NaN gives 0.</summary>
    public int AsInt => (int)AsDouble;

    public float AsFloat => (float)AsDouble;

    public double AsDouble => _content == Number ? number : ReadNumber();

    /// <summary>Null only for a value made from an absent text.</summary>
    public string AsString => _content switch
    {
        string text => text,
        null => throw NoValue(),
        _ when _content == Number => Write(number),
        _ when _content == Truth => AsBool ? "true" : "false",
        _ when _content == AbsentText => null!,
        _ => "",
    };

    /// <summary>Of texts only the word "true" is true: the text "1" is not.</summary>
    public bool AsBool => _content switch
    {
        string text => text.AsSpan().Trim().Equals("true", StringComparison.OrdinalIgnoreCase),
        null => throw NoValue(),
        _ => number != 0,
    };

    public static Variant operator +(Variant a, Variant b) => new(Operand(a) + Operand(b));

    public static Variant operator -(Variant a, Variant b) => new(Operand(a) - Operand(b));

    public static Variant operator *(Variant a, Variant b) => new(Operand(a) * Operand(b));

    public static Variant operator /(Variant a, Variant b) => new(Operand(a) / Operand(b));

    /// <summary>Raises to a power, as in the rules.</summary>
    public static Variant operator ^(Variant a, Variant b) => new(Math.Pow(Operand(a), Operand(b)));

    public static bool operator <(Variant a, Variant b) => a.CompareTo(b) < 0;

    public static bool operator <=(Variant a, Variant b) => a.CompareTo(b) <= 0;

    public static bool operator >(Variant a, Variant b) => a.CompareTo(b) > 0;

    public static bool operator >=(Variant a, Variant b) => a.CompareTo(b) >= 0;

    /// <summary>NaN compares as equal to every number.</summary>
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

    /// <summary>Two values are equal when their texts are.</summary>
    public bool Equals(Variant other) =>
        HasValue && other.HasValue ? AsString == other.AsString : HasValue == other.HasValue;

    /// <summary>Quicker than <see cref="Equals(Variant)"/>, but equal texts may count as different.</summary>
    public bool IsSame(Variant other) => _content == other._content && number.Equals(other.number);

    public override bool Equals(object? other) => Equals(Unbox(other));

    public override int GetHashCode() => HasValue ? AsString?.GetHashCode() ?? 0 : 0;

    public override string ToString() => HasValue ? AsString : "";

    double ReadNumber() => _content switch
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

    // Parsing also knows "nan", "infinity" and "+Infinity", and takes 1e999 for infinite: none of them is a number here.
    static bool TryRead(string text, out double number) =>
        double.TryParse(text, out number)
        && (double.IsFinite(number) || text.AsSpan().Trim() is "NaN" or "Infinity" or "-Infinity");

    static string Write(double number) =>
        number == (int)number ? ((int)number).ToString() : number.ToString("G15"); // Minus zero is written "0".

    static InvalidOperationException NoValue() => new("The rules gave no value where one is needed.");
}
