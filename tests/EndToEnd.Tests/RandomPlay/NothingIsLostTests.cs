
namespace Pellorin.EndToEnd;

/// <summary>
/// Performs random actions, while the connection fails and the game and the server restart at random. Everything that the player has done
/// must still be there afterwards.
/// </summary>
/// <remarks>The same seed repeats the same run.</remarks>
public sealed partial class NothingIsLostTests : RandomPlayTest
{
    const int Steps = 60;

    /// <summary>The actions of the player. An action does nothing if there is nothing to apply it to.</summary>
    Action[] PlayerActions => [.. Buildings, .. Production, .. Trade, .. People, .. Rewards, () => Pass(random.Next(1, 90), frame: 0.25)];

    /// <summary>The failures and restarts that interrupt the player.</summary>
    Action[] Failures =>
    [
        () => IsOnline = !IsOnline,
        StartServer,
        () => ComeBack(StartGame),
        () => ComeBack(Reload),
        () => ComeBack(() =>
        {
            Clock.Advance(TimeSpan.FromHours(random.Next(30))); // The next day brings a daily present.
            StartGame();
        }),
    ];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Everything_the_player_has_done_survives_failures_and_restarts(int seed)
    {
        random = new(seed);
        try
        {
            // By then, the player's tribe has won a chest and is loading the first ship of the next race.
            Clock.Advance(TimeSpan.FromMinutes(14 * 60 + 11));
            StartGame();
            for (var step = 0; step < Steps; step++)
            {
                var deeds = random.Next(6) == 0 ? Failures : PlayerActions;
                deeds[random.Next(deeds.Length)]();
                Pass(0.1);
                if (IsAskedToReload)
                    ComeBack(Reload);
            }
            ComeBack(StartGame);
            Assert.True(SentEvents.Count > Steps / 3,
                $"The player has performed only {SentEvents.Count} actions: {string.Join("\n", SentEvents)}");
        }
        catch (Exception error)
        {
            throw new InvalidOperationException($"With seed {seed}: {error.Message}", error);
        }
    }

    static bool IsAskedToReload =>
        PopupManager.instance!.openPopups.Exists(popup => popup.type == PopupManager.PopupType.noInternetConnection);

    /// <summary>Remembers what the player has, ends the session, and checks that the next session loads the same.</summary>
    void ComeBack(Action restart)
    {
        Remember();
        IsOnline = true;
        restart();
    }
}
