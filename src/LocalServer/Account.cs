using System.Text;

namespace Pellorin.LocalServer;

/// <summary>A player's account on the local server.</summary>
public sealed partial class Account(AccountData data, GameContent content)
{
    /// <summary>The data of this account that the server saves on disk.</summary>
    public AccountData Data => data;

    /// <summary>The player's city, goods and settings, which the server sends to the game at each log-in.</summary>
    public LoadData Player => data.Player;

    public int Id => (int)Player.Id;

    /// <summary>The id of the player whose city the game shows. During a visit, this is another player.</summary>
    public int ShownPlayer { get; set; } = (int)data.Player.Id;

    /// <summary>The value of the cookie by which the server recognizes this player's game after the log-in.</summary>
    /// <remarks>It stays valid after a restart of the server, and also if the player continues in another window.</remarks>
    public string Session => field ??= GameContent.Hash(Encoding.UTF8.GetBytes(Player.Salt));
}
