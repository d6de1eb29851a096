namespace Pellorin.EndToEnd;

/// <summary>
/// Presses, holds and drags everything that the player can see, at random. When the player has released everything, nothing may stay open
/// or selected, and the counters must be right.
/// </summary>
/// <remarks>The same seed repeats nearly the same run. Details, such as how far a list has scrolled, may differ.</remarks>
public sealed partial class AnythingGoesTests : RandomPlayTest
{
    const int Rounds = 3, StepsInRound = 50;

    /// <summary>The player's actions so far. A failure lists the last ones.</summary>
    readonly List<string> steps = [];

    public static TheoryData<int> Seeds => ReadSeeds("1-2");

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Random_input_in_the_city_leaves_the_game_consistent(int seed) => Live(seed, City);

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Random_input_while_trading_leaves_the_game_consistent(int seed) => Live(seed, Trade);

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Random_input_among_friends_and_tribes_leaves_the_game_consistent(int seed)
    {
        // The test can leave the tribe while the inbox displays a request to join it. And the game can reload before data of the tribe has
        // arrived.
        ExpectedErrors += "|Could not fetch tribe data|Harbor building could not be found";
        random = new(seed);
        if (seed % 2 == 0)
            LoseAnswers();
        Live(seed, People);
    }

    void Live(int seed, Action[] acts)
    {
        random = new(seed);
        try
        {
            Begin();
            for (var round = 0; round < Rounds; round++)
            {
                for (var step = 0; step < StepsInRound; step++)
                {
                    if (random.Next(8) == 0)
                        ChangeWindow();
                    var act = acts[random.Next(acts.Length)];
                    steps.Add(act.Method.Name);
                    act();
                    Wait(random.Next(6) * 0.15);
                }
                CloseEverything();
                CheckNothingIsHeld();
                CheckPlaces();
                CheckCounters();
                CheckRequests();
                Remember();
                ComeBack();
            }
        }
        catch (Exception error)
        {
            throw new InvalidOperationException(
                $"With seed {seed}: {error.Message}\nThe last actions were:\n  {string.Join("\n  ", steps.TakeLast(StepsInRound))}", error);
        }
    }

    /// <summary>
    /// Gives the player a random amount of money and goods, some friends, and almost enough experience for the next level. Then restarts
    /// the game.
    /// </summary>
    void Begin()
    {
        (Account.Money, Account.Pearl) = random.Next(3) switch { 0 => (30, 3), 1 => (3000, 40), _ => (900_000, 4000) };
        foreach (var item in Account.Storage.Keys.Order().ToList())
            Account.Storage[item] = random.Next(12);
        Account.Xp = Player.maxXp - random.Next(1, 60);
        foreach (var friend in new[] { "Marlo", "Juno", "Tavi", "Elka" })
            Server.Befriend((int)Player.id, Server.FindPlayer(friend)!.Value);
        ComeBack();
        layers = [.. Layers];
    }

    /// <summary>
    /// Restarts the game and waits until the next full minute. So the run does not depend on how long the game takes to load.
    /// </summary>
    void ComeBack()
    {
        // Otherwise the game would report the restart as a crash, at an unpredictable time.
        UserPrefs.DeleteKey(UserPrefs.prefKey.crash_monitor_state_info);
        StartGame();
        var rest = 60 - Clock.GetUtcNow().TimeOfDay.TotalSeconds % 60;
        Pass(rest, frame: rest / 30);
    }

    /// <summary>
    /// Closes the first popups of the session. If all responses with the player's messages or friends were lost, the game offers to reload.
    /// Then this method reloads the game instead.
    /// </summary>
    protected override void CloseFirstPopups()
    {
        PassUntil(() => HasCompany || PopupManager.instance!.openPopups.Count > 0);
        if (HasCompany)
            base.CloseFirstPopups();
        else
            Reload();
    }

    static bool HasCompany =>
        InboxIndicator.instance!.messages != null && SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.HasData;

    /// <summary>
    /// Lets time pass. If the player's actions have caused a reload or a visit to another city, waits for it and returns to the player's
    /// own city.
    /// </summary>
    void Wait(double seconds)
    {
        Pass(seconds, 1 / 30.0);
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        if (AppController.MAP_VISIT)
            ComeBack();
    }

    /// <summary>Changes the size of the window, whatever is open or selected at the moment.</summary>
    void ChangeWindow()
    {
        var size = Any<(int, int)>([(1280, 720), (1440, 900), (1920, 1001), (1280, 1024), (1000, 710), (800, 1000)]);
        steps.Add($"{nameof(ChangeWindow)} {size}");
        WindowSize = size;
        Wait(0.2);
    }

    /// <summary>Closes and deselects everything, until nothing new has opened for some seconds.</summary>
    void CloseEverything()
    {
        for (var (second, calm) = (0, 0); calm < 6 && second < 60; second++)
        {
            if (PopupManager.instance!.openPopups.Count > 0)
                PopupManager.instance.RemoveLast();
            else if (Navigator.instance!.IsAnyScreenOpen() || Layers.Contains("Advert"))
                PressBack();
            else
                SceneManager.instance!.DispatchEarthTouch(passTrainingLock: false);
            Wait(1);
            calm = PopupManager.instance!.openPopups.Count > 0 || Navigator.instance!.IsAnyScreenOpen() || Player.inLevelUpAnimation
                ? 0 : calm + 1;
        }
    }

    /// <summary>Adds a detail to the description of the current action.</summary>
    void Note(object? what) => steps[^1] += $" {what}";

    T Any<T>(IReadOnlyList<T> all) => all[random.Next(all.Count)];
}
