/*
 * Turns a property marked as a message field into the C# source that declares, clears, reads,
 * writes and prints it. Of picks the properties that count and passes them to the constructor,
 * which copies what the attributes say. The members that return source are then plain string
 * building over that state. Reading and Writing call themselves for the element types of lists and
 * maps, and WireType decides which form each type takes in the message.
 */
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Pellorin.RecordGenerator;

/// <summary>A field of a record (a message between client and server), with the code that the generator creates for the field.</summary>
class RecordField
{
    readonly ITypeSymbol _type;
    readonly bool isSecret;

    public int Id { get; }
    public string Name { get; }
    public bool IsRequired { get; }
    public bool StartsSet { get; }

    /// <summary>Returns the field that a property declares, or null if the property is not part of the message.</summary>
    public static RecordField? Of(IPropertySymbol property) =>
        Attribute(property, "RequiredAttribute") is { } required ? new RecordField(property, required, true)
        : Attribute(property, "OptionalAttribute") is { } optional ? new RecordField(property, optional, false)
        : null;

    /// <summary>
    /// The first constructor argument of the declaring attribute must be a boxed short. The cast
    /// unboxes it, so another integer type would throw.
    /// </summary>
    RecordField(IPropertySymbol property, AttributeData declaration, bool isRequired)
    {
        _type = property.Type;
        isSecret = Attribute(property, "SecretAttribute") != null;
        Id = (short)declaration.ConstructorArguments[0].Value!;
        Name = property.Name;
        IsRequired = isRequired;
        // False when the attribute does not name StartsSet at all.
        StartsSet = declaration.NamedArguments.Any(argument => argument.Key == "StartsSet" && argument.Value.Value is true);
    }

    /// <summary>
    /// Fully qualified, so that the generated code does not depend on its own using directives. The
    /// "?" of nullable references stays, because both halves of a partial property must agree on
    /// it.
    /// </summary>
    public string Type => _type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat
        .AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier));

    /// <summary>The name of the field in the message.</summary>
    /// <remarks>
    /// The generated code also uses it for parameters and flags. It lacks the "_" at the end of a property that would otherwise have the
    /// same name as its class.
    /// </remarks>
    public string WireName => char.ToLowerInvariant(Name[0]) + Name.Substring(1).TrimEnd('_');

    /// <summary>
    /// Assigning an optional property raises its flag whatever the value is, so a 0 that was
    /// assigned differs from a field that never arrived.
    /// </summary>
    public string Property =>
        $"public partial {Type} {Name} {{ get => field; set {{ field = value; {(IsRequired ? "" : SetFlag)} }} }}";

    /// <summary>
    /// Assigns through the property, so for an optional field this also raises the flag.
    /// </summary>
    public string SetToDefault => $"{Name} = {(_type.IsValueType ? "default" : "[]")};";

    /// <summary>
    /// A required field returns its own bit, so the index must stay below 64, where the shift would
    /// start again at bit 0. An int Count with id 3 and index 2 gives "case 3 when type ==
    /// TType.I32: Count = input.ReadI32(); return 1UL &lt;&lt; 2;".
    /// </summary>
    public string Read(int requiredIndex) =>
        $"case {Id} when type == TType.{WireType(_type)}: {Name} = {Reading(_type)}; "
        + $"return {(IsRequired ? $"1UL << {requiredIndex}" : "Known")};";

    public string Write
    {
        get
        {
            var begin = $"output.BeginField(\"{WireName}\", TType.{WireType(_type)}, {Id});";
            var all = $"{begin} {Writing(_type, Name)}; output.EndField();";
            // The null check of a required reference comes before BeginField, so the exception
            // leaves no half-written field behind.
            return !IsRequired ? $"if ({HasValue}) {{ {all} }}"
                : _type.IsValueType ? all
                : $"if ({Name} is null) throw Missing(\"{Name}\"); {all}";
        }
    }

    public string Print => (IsRequired ? "" : $"if ({HasValue}) ") + $"yield return (\"{Name}\", {(isSecret ? "Mask" : Name)});";

    string SetFlag => $"IsSet.{WireName} = true;";

    /// <summary>
    /// A value type has no null to show that it is missing, so its flag decides. For a reference,
    /// null counts as missing even if it was assigned.
    /// </summary>
    string HasValue => _type.IsValueType ? $"IsSet.{WireName}" : $"{Name} is not null";

    /// <summary>
    /// Compares the full name, so an attribute of the same name from another namespace is ignored.
    /// </summary>
    static AttributeData? Attribute(IPropertySymbol property, string name) => property.GetAttributes()
        .FirstOrDefault(attribute => attribute.AttributeClass?.ToDisplayString() == "Pellorin.Protocol." + name);

    /// <summary>
    /// A Dictionary&lt;int, List&lt;string&gt;&gt; becomes ReadMap with ReadI32 for the keys and
    /// ReadList around ReadString for the values. Records drop the nullable mark, because "new
    /// T?()" does not compile for a class.
    /// </summary>
    static string Reading(ITypeSymbol type) => WireType(type) switch
    {
        "List" => $"input.ReadList(static input => {Reading(Argument(type, 0))})",
        "Map" => $"input.ReadMap(static input => {Reading(Argument(type, 0))}, static input => {Reading(Argument(type, 1))})",
        "Struct" => $"input.ReadRecord(new {type.WithNullableAnnotation(NullableAnnotation.None).ToDisplayString()}())",
        var wireType => $"input.Read{(IsBinary(type) ? "Binary" : wireType)}()",
    };

    /// <summary>
    /// Lists and maps also pass the wire types of their elements, which the items cannot supply
    /// when the collection is empty.
    /// </summary>
    static string Writing(ITypeSymbol type, string value) => WireType(type) switch
    {
        "List" => $"output.WriteList(TType.{WireType(Argument(type, 0))}, {value}, "
            + $"static (output, item) => {Writing(Argument(type, 0), "item")})",
        "Map" => $"output.WriteMap(TType.{WireType(Argument(type, 0))}, TType.{WireType(Argument(type, 1))}, {value}, "
            + $"static (output, key) => {Writing(Argument(type, 0), "key")}, "
            + $"static (output, item) => {Writing(Argument(type, 1), "item")})",
        "Struct" => $"{value}.Write(output)",
        var wireType => $"output.Write{(IsBinary(type) ? "Binary" : wireType)}({value})",
    };

    /// <summary>
    /// The result serves both as a TType member and as the end of a method name, such as ReadI32.
    /// Types that match no earlier case are treated as records.
    /// </summary>
    static string WireType(ITypeSymbol type) => type.SpecialType switch
    {
        SpecialType.System_Boolean => "Bool",
        SpecialType.System_Int16 => "I16",
        SpecialType.System_Int32 => "I32",
        SpecialType.System_Int64 => "I64",
        SpecialType.System_Double => "Double",
        SpecialType.System_String => "String",
        _ when IsBinary(type) => "String",
        _ when type.Name == "List" => "List",
        _ when type.Name == "Dictionary" => "Map",
        _ => "Struct",
    };

    /// <summary>
    /// Binary data shares the wire type String with text, so this test is what selects ReadBinary
    /// and WriteBinary.
    /// </summary>
    static bool IsBinary(ITypeSymbol type) => type is IArrayTypeSymbol;

    static ITypeSymbol Argument(ITypeSymbol type, int index) => ((INamedTypeSymbol)type).TypeArguments[index];
}
