namespace Pellorin.Protocol;

/// <summary>Marks a property of a <see cref="Record"/> as a required field, which every message of that type must contain.</summary>
/// <remarks>The field is always written. Reading data without it throws an exception.</remarks>
[AttributeUsage(AttributeTargets.Property)]
sealed class RequiredAttribute(short id) : Attribute
{
    public short Id => id;
}

/// <summary>
/// Marks a property of a <see cref="Record"/> as an optional field, which is written only if a value has been assigned to it.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class OptionalAttribute(short id) : Attribute
{
    public short Id => id;

    /// <summary>Whether the field is written even if no value was ever assigned to it, with its default value or an empty list.</summary>
    public bool StartsSet { get; set; }
}

/// <summary>Marks a property of a <see cref="Record"/> as secret, so that logs contain a mask instead of its value.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class SecretAttribute : Attribute;
