namespace Pellorin.LocalServer;

/// <summary>What the server has answered, for a player who may ask again: <see cref="GameServer.Once"/>.</summary>
public partial class GivenAnswer : Record
{
    /// <summary>A digest of the request.</summary>
    [Required(1)] public partial string Question { get; set; }

    /// <summary>In seconds.</summary>
    [Required(2)] public partial int Time { get; set; }

    [Required(3)] public partial byte[] Body { get; set; }
}
