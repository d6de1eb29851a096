namespace Pellorin.Protocol;

/// <summary>A factory with its queue of products in production and its shelf of finished products.</summary>
public partial class FactoryData : Record
{
    [Required(200)] public partial BuildingData BaseData { get; set; }
    [Required(201)] public partial List<QueueData> ProductLine { get; set; }
    [Required(202)] public partial List<QueueData> StorageLine { get; set; }
}
