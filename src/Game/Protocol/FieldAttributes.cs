namespace Pellorin.Protocol;

/// <summary>A field that is always written and must be there when its record is read.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class RequiredAttribute(short id) : Attribute
{
    public short Id => id;
}

/// <summary>A field that is written once it has been assigned.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class OptionalAttribute(short id) : Attribute
{
    public short Id => id;

    /// <summary>Counts as assigned from the start, with 0 or an empty list.</summary>
    public bool StartsSet { get; set; }
}

/// <summary>A field that a record's text form masks, since it ends in logs.</summary>
[AttributeUsage(AttributeTargets.Property)]
sealed class SecretAttribute : Attribute;
