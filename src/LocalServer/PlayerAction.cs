using System.Numerics;

namespace Pellorin.LocalServer;

/// <summary>
/// An event as the player's account follows it. What it tells has happened: the account asks nobody whether it may.
/// </summary>
/// <param name="answer">What the batch is answered with. At a log-in nobody reads it: the player's record tells all.</param>
public sealed class PlayerAction(Account account, NetworkEvent data, NetworkResultData answer)
{
    public Account Account => account;

    /// <summary>The account's record, which is to be changed.</summary>
    public LoadData Player => account.Player;

    public NetworkEvent Event => data;

    public NetworkResultData Answer => answer;

    /// <summary>When it happened, in seconds; often well before it arrives here.</summary>
    public int Time => data.Timestamp;

    /// <summary>What the player had when it happened.</summary>
    public int MoneyBefore { get; } = account.Player.Money;

    /// <summary>What the event names "buildingId".</summary>
    public BuildingData Building => Player.Find(Number("buildingId"));

    public string this[string parameter] => data.Parameters.TryGetValue(parameter, out var value)
        ? value
        : throw new KeyNotFoundException($"it has no \"{parameter}\"");

    public int Number(string parameter) => Number<int>(parameter);

    public T Number<T>(string parameter) where T : INumber<T> =>
        T.TryParse(this[parameter], null, out var number) ? number : throw new FormatException($"\"{this[parameter]}\" is no {parameter}");
}
