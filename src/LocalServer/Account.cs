using System.Text;

namespace Pellorin.LocalServer;

/// <summary>A player's account on the local server.</summary>
public sealed partial class Account(AccountData data, GameContent content)
{
    /// <summary>The account's data that the server saves on disk.</summary>
    public AccountData Data => data;

    /// <summary>The player's data, as the next log-in sends it to the game.</summary>
    public LoadData Player => data.Player;

    public int Id => (int)Player.Id;

    /// <summary>
    /// The key in the session cookie of the player's game. It stays valid after a restart of the server, and also if the player continues
    /// in another window.
    /// </summary>
    public string Session => field ??= GameContent.Hash(Encoding.UTF8.GetBytes(Player.Salt));

    /// <summary>All events that the player's game has sent since the server was started. Repeated events are left out.</summary>
    public List<NetworkEvent> Events { get; } = [];
}
