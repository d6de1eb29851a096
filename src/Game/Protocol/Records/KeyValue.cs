namespace Pellorin.Protocol;

/// <summary>A named amount.</summary>
public partial class KeyValue : Record
{
    [Required(1)] public partial string Key { get; set; }
    [Required(2)] public partial int Value { get; set; }
}
