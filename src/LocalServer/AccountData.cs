using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>All that the server keeps of a player, as it lies in his account's file.</summary>
public partial class AccountData : Record
{
    /// <summary>As the next log-in will find it.</summary>
    [Required(1)] public partial LoadData Player { get; set; }

    /// <summary>The server's own events that the account has not followed yet, in the order of their time.</summary>
    [Required(2)] public partial List<NetworkEvent> Waiting { get; set; }

    /// <summary>What was bought with real money.</summary>
    [Optional(22)] public partial List<PaidPack>? PaidPacks { get; set; }
}
