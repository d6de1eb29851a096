namespace Pellorin.Protocol;

/// <summary>A slot of a factory, with a product that is in production or finished.</summary>
public partial class QueueData : Record
{
    [Required(300)] public partial long Id { get; set; } // Negative if the client has assigned it, and not the server.
    [Required(301)] public partial int Status { get; set; } // A value of FactoryProduct.State.
    [Optional(302)] public partial int Product { get; set; } // A value of Resource.Type.
    [Optional(303)] public partial int StartTime { get; set; }
    [Optional(304)] public partial int FinishTime { get; set; }
}
