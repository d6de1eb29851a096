namespace Pellorin.Protocol;

/// <summary>One production or storage slot of a factory.</summary>
public partial class QueueData : Record
{
    [Required(300)] public partial long Id { get; set; } // Negative while the server does not know the slot.
    [Required(301)] public partial int Status { get; set; } // FactoryProduct.State
    [Optional(302)] public partial int Product { get; set; } // Resource.Type
    [Optional(303)] public partial int StartTime { get; set; }
    [Optional(304)] public partial int FinishTime { get; set; }
}
