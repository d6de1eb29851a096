using System.Numerics;

namespace Pellorin.LocalServer;

/// <summary>An event that the server is applying to a player's account.</summary>
/// <remarks>
/// Most events come from the player's game. They have already happened there, so the server does not check whether they are allowed.
/// </remarks>
/// <param name="answer">
/// The response to the batch that contains the event. At a log-in it is not used, because the client receives the player's complete data.
/// </param>
public sealed class PlayerAction(Account account, NetworkEvent data, NetworkResultData answer)
{
    public Account Account => account;

    /// <summary>The player's data, which the event changes.</summary>
    public LoadData Player => account.Player;

    public NetworkEvent Event => data;

    public NetworkResultData Answer => answer;

    /// <summary>The time at which the event happened in the game, in seconds since 1970.</summary>
    /// <remarks>It is often long before the server receives the event.</remarks>
    public int Time => data.Timestamp;

    /// <summary>The player's money before the event was applied.</summary>
    public int MoneyBefore { get; } = account.Player.Money;

    /// <summary>The building whose id is in the event's parameter "buildingId".</summary>
    public BuildingData Building => Player.Find(Number("buildingId"));

    public string this[string parameter] => data.Parameters.TryGetValue(parameter, out var value)
        ? value
        : throw new KeyNotFoundException($"it has no \"{parameter}\"");

    public int Number(string parameter) => Number<int>(parameter);

    public T Number<T>(string parameter) where T : INumber<T> =>
        T.TryParse(this[parameter], null, out var number) ? number : throw new FormatException($"\"{this[parameter]}\" is no {parameter}");
}
