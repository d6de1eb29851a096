namespace Pellorin.LocalServer;

/// <summary>
/// A confirmation code that the server has sent to an e-mail address or phone number, to check that it belongs to the player.
/// </summary>
/// <remarks>The code is valid once, for a limited time and a few attempts.</remarks>
public partial class SentCode : Record
{
    const int Lifetime = 600, MaxTries = 5;

    [Required(1)] public partial string Address { get; set; }
    [Required(2)] public partial string Value { get; set; }
    [Required(3)] public partial int Until { get; set; }
    [Required(4)] public partial int TriesLeft { get; set; }

    /// <summary>Creates a new confirmation code for the account, and sends it to the given address.</summary>
    public static void Send(GameServer server, Account account, string address)
    {
        var code = System.Security.Cryptography.RandomNumberGenerator.GetInt32(100_000, 1_000_000).ToString();
        account.Data.Code = new() { Address = address, Value = code, Until = server.Now + Lifetime, TriesLeft = MaxTries };
        server.Letters.Send(address, $"Pellorin: {code}");
    }

    /// <summary>Checks a confirmation code that a player has entered.</summary>
    /// <returns>200 if the code is correct, 403 if it is wrong, or 404 if there is no valid code.</returns>
    public static int Use(GameServer server, Account account, string code, string? address = null)
    {
        if (account.Data.Code is not { TriesLeft: > 0 } sent || sent.Until < server.Now || address != null && sent.Address != address)
            return 404;
        sent.TriesLeft--;
        if (sent.Value != code.Trim())
            return 403;
        sent.TriesLeft = 0;
        return 200;
    }
}
