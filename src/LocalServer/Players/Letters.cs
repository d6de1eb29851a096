namespace Pellorin.LocalServer;

/// <summary>A mail or a short message.</summary>
/// <param name="Address">A mail address or a phone number.</param>
public sealed record Letter(string Address, string Text)
{
    /// <summary>What the player is to write into the game: the last word.</summary>
    public string Code => Text.Split(' ')[^1];
}

/// <summary>What the server writes to people's own addresses. It arrives a little later, also when the server ends meanwhile.</summary>
public sealed class Letters
{
    const int SecondsOnTheWay = 4;

    readonly GameServer server;
    readonly List<Letter> delivered = [];

    public Letters(GameServer server)
    {
        this.server = server;
        server.Acts["deliver"] = act => Deliver(act.Text!);
    }

    public IReadOnlyList<Letter> Delivered => delivered;

    /// <summary>On any thread.</summary>
    public event Action<Letter>? Arrived;

    public void Send(string address, string text) =>
        server.Plan("deliver", about: 0, server.Now + SecondsOnTheWay, text: $"{address}\n{text}");

    void Deliver(string letter)
    {
        var parts = letter.Split('\n', 2);
        delivered.Add(new(parts[0], parts[1]));
        Arrived?.Invoke(delivered[^1]);
    }
}
