namespace Pellorin.LocalServer;

/// <summary>A code that proves whose an address is. It is good for one use, for a while and for a few tries.</summary>
public partial class SentCode : Record
{
    const int Lifetime = 600, MaxTries = 5;

    [Required(1)] public partial string Address { get; set; }
    [Required(2)] public partial string Value { get; set; }
    [Required(3)] public partial int Until { get; set; }
    [Required(4)] public partial int TriesLeft { get; set; }

    /// <summary>Makes one and sends it.</summary>
    public static void Send(GameServer server, Account account, string address)
    {
        var code = System.Security.Cryptography.RandomNumberGenerator.GetInt32(100_000, 1_000_000).ToString();
        account.Data.Code = new() { Address = address, Value = code, Until = server.Now + Lifetime, TriesLeft = MaxTries };
        server.Letters.Send(address, $"Pellorin: {code}");
    }

    /// <returns>200, 403 for a wrong one, 404 when there is none any more.</returns>
    public static int Use(GameServer server, Account account, string code, string? address = null)
    {
        if (account.Data.Code is not { TriesLeft: > 0 } sent || sent.Until < server.Now || address != null && sent.Address != address)
            return 404;
        sent.TriesLeft--;
        if (sent.Value != code)
            return 403;
        sent.TriesLeft = 0;
        return 200;
    }
}
