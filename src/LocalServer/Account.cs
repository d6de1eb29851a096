using System.Text;

namespace Pellorin.LocalServer;

/// <summary>A player whom the server knows.</summary>
public sealed partial class Account(AccountData data, GameContent content)
{
    /// <summary>What outlives the server.</summary>
    public AccountData Data => data;

    /// <summary>As the next log-in will find it.</summary>
    public LoadData Player => data.Player;

    public int Id => (int)Player.Id;

    /// <summary>What the client's cookie says, also to the next server: whoever plays from elsewhere plays on.</summary>
    public string Session => field ??= GameContent.Hash(Encoding.UTF8.GetBytes(Player.Salt));

    /// <summary>All that the player did since the server runs, each event once.</summary>
    public List<NetworkEvent> Events { get; } = [];
}
