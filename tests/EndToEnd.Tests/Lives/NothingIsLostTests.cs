
namespace Pellorin.EndToEnd;

/// <summary>
/// A player who does anything at any time, while the line drops and game and server end at any moment. Whatever he has done
/// must be there again. The same seed does the same.
/// </summary>
public sealed partial class NothingIsLostTests : MemoryLifeTest
{
    const int Steps = 60;

    /// <summary>What a player can do. Where there is nothing to do it to, nothing happens.</summary>
    Action[] Deeds => [.. Buildings, .. Production, .. Trade, .. People, .. Rewards, () => Pass(random.Next(1, 90), frame: 0.25)];

    /// <summary>What goes wrong around him.</summary>
    Action[] Mishaps =>
    [
        () => IsOnline = !IsOnline,
        StartServer,
        () => ComeBack(StartGame),
        () => ComeBack(Reload),
        () => ComeBack(() =>
        {
            Clock.Advance(TimeSpan.FromHours(random.Next(30))); // the next day brings a present
            StartGame();
        }),
    ];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void WhateverHappensTheCityIsThereAgain(int seed)
    {
        random = new(seed);
        try
        {
            Clock.Advance(TimeSpan.FromMinutes(14 * 60 + 11)); // his tribe has won a chest, and loads the next race's first ship
            StartGame();
            for (var step = 0; step < Steps; step++)
            {
                var deeds = random.Next(6) == 0 ? Mishaps : Deeds;
                deeds[random.Next(deeds.Length)]();
                Pass(0.1);
                if (IsAskedToReload)
                    ComeBack(Reload);
            }
            ComeBack(StartGame);
            Assert.True(Told.Count > Steps / 3, $"He has only done {Told.Count} things: {string.Join("\n", Told)}");
        }
        catch (Exception error)
        {
            throw new InvalidOperationException($"With seed {seed}: {error.Message}", error);
        }
    }

    static bool IsAskedToReload => PopupManager.instance!.openPopups.Exists(popup => popup.type == PopupManager.PopupType.noInternetConnection);

    /// <summary>Ends the session as it is, and holds what the next one brings against what there was.</summary>
    void ComeBack(Action restart)
    {
        Remember();
        IsOnline = true;
        restart();
    }
}
