/*
 * Collects record types and their wire fields through reflection, and decodes bytes or JSON into a
 * type that is known only at run time. Types lists the concrete Record subclasses that declare
 * fields of their own, and Fields describes these by their Required or Optional attribute.
 * FromBytes and FromJson both go through Read, which closes the generic ThriftCodec method over
 * the type.
 */
using System.Reflection;

namespace Pellorin.Protocol;

/// <summary>Finds all record types and their fields by reflection, for tests that check every type of record.</summary>
static class AllRecords
{
    public static IEnumerable<Type> Types { get; } = typeof(Record).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Record)) && !type.IsAbstract && Fields(type).Any())
        .OrderBy(type => type.FullName).ToList();

    public static Record FromBytes(Type type, byte[] bytes) => Read(nameof(ThriftCodec.FromBytes), type, bytes);

    public static Record FromJson(Type type, string json) => Read(nameof(ThriftCodec.FromJson), type, json);

    /// <summary>Returns the fields that the type itself declares, in the order of their ids.</summary>
    public static IEnumerable<Field> Fields(Type type) =>
        from property in type.GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
        let declaration = property.GetCustomAttributesData()
            .FirstOrDefault(data => data.AttributeType.Name is "RequiredAttribute" or "OptionalAttribute")
        where declaration != null
        let id = (short)declaration.ConstructorArguments[0].Value!
        orderby id
        let isRequired = declaration.AttributeType.Name == "RequiredAttribute"
        select new Field(property, id, isRequired, StartsSet: declaration.NamedArguments.Count > 0);

    /// <summary>
    /// DoNotWrapExceptions lets a test see the codec's own exception instead of a
    /// TargetInvocationException.
    /// </summary>
    static Record Read(string method, Type type, object input) => (Record)typeof(ThriftCodec).GetMethod(method)!
        .MakeGenericMethod(type).Invoke(null, BindingFlags.DoNotWrapExceptions, null, [input], null)!;

    public record Field(PropertyInfo Property, short Id, bool IsRequired, bool StartsSet)
    {
        /// <summary>
        /// Lowers the first letter and drops trailing underscores, so a property Class_ would
        /// become class.
        /// </summary>
        public string WireName => char.ToLowerInvariant(Property.Name[0]) + Property.Name[1..].TrimEnd('_');

        public bool IsSet(Record record)
        {
            if (IsRequired)
                return true;
            // An optional field has its flag inside the record's IsSet field, under the wire name,
            // so WireName must match the flag exactly.
            var flags = record.GetType().GetField("IsSet")!.GetValue(record)!;
            return (bool)flags.GetType().GetField(WireName)!.GetValue(flags)!;
        }
    }
}
