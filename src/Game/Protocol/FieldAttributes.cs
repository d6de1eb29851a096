namespace Pellorin.Protocol;

/// <summary>
/// Marks a property as a required field of a record. The field is always written, and a record without it cannot be read.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class RequiredAttribute(short id) : Attribute
{
    public short Id => id;
}

/// <summary>Marks a property as an optional field of a record. The field is written only if a value has been assigned.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class OptionalAttribute(short id) : Attribute
{
    public short Id => id;

    /// <summary>
    /// Whether the field counts as assigned in a new record, with its default value or an empty list. The record then writes the field even
    /// if no value was assigned.
    /// </summary>
    public bool StartsSet { get; set; }
}

/// <summary>
/// Marks a record's field as secret. Its value is masked when the record is converted to text, because such texts are logged.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class SecretAttribute : Attribute;
