namespace Pellorin.EndToEnd;

/// <summary>
/// A player who presses, holds and drags whatever he sees. Once he lets go, nothing of it is left, and the game shows what he has.
/// The same seed does nearly the same: small things, such as how far a list has scrolled, may differ.
/// </summary>
public sealed partial class AnythingGoesTests : MemoryLifeTest
{
    const int Rounds = 3, StepsInRound = 50;

    /// <summary>What he has done, for whoever looks for the fault.</summary>
    readonly List<string> steps = [];

    /// <summary>A few, or those that the variable SEEDS names: "7", or "1-200".</summary>
    public static TheoryData<int> Seeds
    {
        get
        {
            var range = (Environment.GetEnvironmentVariable("SEEDS") ?? "1-2").Split('-').Select(int.Parse).ToList();
            return [.. Enumerable.Range(range[0], range[^1] - range[0] + 1)];
        }
    }

    [Theory]
    [MemberData(nameof(Seeds))]
    public void InTheCity(int seed) => Live(seed, City);

    [Theory]
    [MemberData(nameof(Seeds))]
    public void InTrade(int seed) => Live(seed, Trade);

    [Theory]
    [MemberData(nameof(Seeds))]
    public void AmongPeople(int seed)
    {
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
                LetGo();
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
            throw new InvalidOperationException($"With seed {seed}: {error.Message}\nHe did last:\n  {string.Join("\n  ", steps.TakeLast(StepsInRound))}", error);
        }
    }

    /// <summary>Poor or rich, with friends, and soon with a new level.</summary>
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

    /// <summary>However long the machine takes to load the game, he goes on at the same time.</summary>
    void ComeBack()
    {
        UserPrefs.DeleteKey(UserPrefs.prefKey.crash_monitor_state_info); // its report would come at any time
        StartGame();
        var rest = 60 - Clock.GetUtcNow().TimeOfDay.TotalSeconds % 60;
        Pass(rest, frame: rest / 30);
    }

    /// <summary>Where every answer about his letters or friends was lost, the game asks him to try again, and so he does.</summary>
    protected override void TakePresents()
    {
        PassUntil(() => HasCompany || PopupManager.instance!.openPopups.Count > 0);
        if (HasCompany)
            base.TakePresents();
        else
            Reload();
    }

    static bool HasCompany => InboxIndicator.instance!.messages != null && SceneManager.instance!.mapElements.Get<Club>(MapElement.Type.club)!.HasData;

    /// <summary>He may go to see another city meanwhile, or load the game anew. Then he comes home.</summary>
    void Wait(double seconds)
    {
        Pass(seconds, 1 / 30.0);
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        if (AppController.MAP_VISIT)
            ComeBack();
    }

    /// <summary>Whatever is open or selected meanwhile.</summary>
    void ChangeWindow()
    {
        var size = Any<(int, int)>([(1280, 720), (1440, 900), (1920, 1001), (1280, 1024), (1000, 710), (800, 1000)]);
        steps.Add($"{nameof(ChangeWindow)} {size}");
        WindowSize = size;
        Wait(0.2);
    }

    /// <summary>Closes whatever is open or still comes, until nothing has come for some seconds.</summary>
    void LetGo()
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
            calm = PopupManager.instance!.openPopups.Count > 0 || Navigator.instance!.IsAnyScreenOpen() || Player.inLevelUpAnimation ? 0 : calm + 1;
        }
    }

    /// <summary>Adds to what he does now.</summary>
    void Note(object? what) => steps[^1] += $" {what}";

    T Any<T>(IReadOnlyList<T> all) => all[random.Next(all.Count)];
}
