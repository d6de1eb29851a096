using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>A player whom the server knows. It lives as long as the server.</summary>
public sealed class Account(LoadData player, string session)
{
    /// <summary>As the next log-in will find it.</summary>
    public LoadData Player => player;

    /// <summary>What the client's cookie says.</summary>
    public string Session => session;

    /// <summary>All that the player did, each event once.</summary>
    public List<NetworkEvent> Events { get; } = [];

    /// <summary>The player looks at another city, whose money is not his.</summary>
    public bool IsVisiting { get; set; }

    /// <summary>Leaves out what it has: a client repeats what it got no answer to.</summary>
    public void Take(NetworkEventBatch batch)
    {
        foreach (var added in batch.Events.Where(added => added.SequenceNumber > player.LastSequenceNumber))
        {
            Events.Add(added);
            player.LastSequenceNumber = added.SequenceNumber;
        }
        if (batch.PlayerCurrentState is { } state && !IsVisiting)
            (player.Money, player.Pearl) = (state.Money, state.Pearl);
    }
}
