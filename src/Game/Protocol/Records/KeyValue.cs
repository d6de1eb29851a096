namespace Pellorin.Protocol;

/// <summary>A name with an amount, such as the currency and the price of an offer.</summary>
public partial class KeyValue : Record
{
    [Required(1)] public partial string Key { get; set; }
    [Required(2)] public partial int Value { get; set; }
}
