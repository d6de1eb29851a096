namespace Pellorin.LocalServer;

/// <summary>An e-mail or text message from the server to a player.</summary>
/// <param name="Address">The recipient's e-mail address or phone number.</param>
public sealed record Letter(string Address, string Text)
{
    /// <summary>The confirmation code or password that the player must enter in the game. It is the last word of the message.</summary>
    public string Code => Text.Split(' ')[^1];
}

/// <summary>The simulated e-mails and text messages from the server to players.</summary>
/// <remarks>Each is delivered after a few seconds, even if the server is restarted before that.</remarks>
public sealed class Letters
{
    const int SecondsOnTheWay = 4;

    readonly GameServer server;
    readonly List<Letter> delivered = [];

    public Letters(GameServer server)
    {
        this.server = server;
        // The game cannot show letters before the first log-in. Until then, each letter that is due is delayed again.
        server.ActionHandlers["deliver"] = act => Plan(act.Text!);
        server.LoggingIn += _ => server.ActionHandlers["deliver"] = act => Deliver(act.Text!);
    }

    public IReadOnlyList<Letter> Delivered => delivered;

    /// <summary>Raised when an e-mail or text message to a player has been delivered.</summary>
    /// <remarks>Any thread can raise it.</remarks>
    public event Action<Letter>? Arrived;

    public void Send(string address, string text) => Plan($"{address}\n{text}");

    void Plan(string letter) => server.Plan("deliver", about: 0, server.Now + SecondsOnTheWay, text: letter);

    void Deliver(string letter)
    {
        var parts = letter.Split('\n', 2);
        delivered.Add(new(parts[0], parts[1]));
        Arrived?.Invoke(delivered[^1]);
    }
}
