namespace Pellorin.Desktop;

/// <summary>Shows the ship race, an event in which groups of players load ships together.</summary>
/// <remarks>The race has already started, and some of its ships are loaded.</remarks>
static class SampleRace
{
    const int Id = 7;

    static readonly (int Score, string[] Wishes)[] ships =
    [
        (160, ["carrot", "leaves", "chicken"]), (170, ["turnip", "berry", "carrot"]), (150, ["chicken", "rabbitDNA"]),
        (190, ["berry", "leaves", "zebraDNA"]), (180, ["carrot", "turnip"]), (260, ["grassland", "rabbitDNA"]),
    ];

    static CoopManager Manager => CoopManager.instance!;

    static TribeData Tribe =>
        Player.instance!.tribe?.tribeData ?? throw new NotSupportedException("needs a city whose owner is in a tribe");

    static int Now => TimeManagerCore.UtcNowTimestamp;

    public static void OpenScreen()
    {
        Begin();
        Bring(MakeShip(Now));
        Navigator.instance!.Push(Navigator.ScreenType.coop);
    }

    /// <summary>Lets the tribe ship sail into the harbor, and moves the camera there.</summary>
    public static void ShowShip()
    {
        Begin();
        Bring(MakeShip(Now));
        CoopShipMovementManager.instance!.CameraMoveToCurrentShipPosition();
    }

    public static void OpenShip(bool isComing)
    {
        Begin();
        Bring(MakeShip(isComing ? Now + 8 : Now));
        CoopEventView.OpenShipScreen();
    }

    public static void OpenReward(int score)
    {
        Manager.coop.data = new() { CoopReward = new(90, 12, score, (int)Tribe.Id, Id) };
        Manager.SetCoopState();
        Manager.OpenProperView();
    }

    /// <summary>
    /// Opens the screen of the trade ship, which players of the same league load together. The ship arrives and departs after the given
    /// numbers of seconds.
    /// </summary>
    /// <remarks>No server sends trade ships at present.</remarks>
    public static void OpenLeagueShip(int arrival, int deadline)
    {
        var harbor = ShipScreen.harbor!;
        harbor.harborShip.Init(Player.instance!.loadedData.Ports.Find(port => port.BaseData.Id == harbor.id)!);
        var ship = MakeShip(Now + arrival);
        ship.Deadline = Now + deadline;
        harbor.harborShip.UpdateShipData(ship);
        Navigator.instance!.Push(Navigator.ScreenType.harbor, new(harbor, null));
    }

    static void Begin()
    {
        var tribe = Tribe;
        Manager.coop.data = new()
        {
            Id = Id,
            StartTime = Now - 7200,
            EndTime = Now + 20000,
            TribesInvolved = [new(tribe.Id, tribe.Name, 330), new(2, "ستاره", 160), new(3, "Paper Boats", 0), new(4, "Slow Snails", 180),
                new(5, "دوستان ابر", 0)],
            ShipProposals = [.. ships.Select((ship, index) => new CoopShipProposal(index + 1,
                ship.Wishes.ToDictionary(wish => (int)Resource.GetType(wish), wish => 6 + wish.Length), ship.Score)
            {
                AssignedToTribeId = index switch { 0 or 1 or 2 => (int)tribe.Id, 3 => 2, 4 => 4, _ => 0 },
                GainedScore = index < 2 ? ship.Score : 0,
            })],
        };
        Manager.SetCoopState();
    }

    static void Bring(HarborShipData ship) => ShipScreen.harbor!.coopShip.UpdateShipData(ship);

    /// <summary>Creates a sample tribe ship that transports three products and arrives at the given Unix time in seconds.</summary>
    /// <remarks>One product is completely loaded, one can be loaded, and one can be bought with gems.</remarks>
    static HarborShipData MakeShip(int arrival) => new()
    {
        Id = 3,
        Members = 7,
        ArrivalTime = arrival,
        Deadline = Now + 20000,
        LeaderBoard = new([new(101, "Sahar") { Score = 48, Rank = 1 }, new(103, "نیلوفر") { Score = 32, Rank = 2 },
            new((int)Player.instance!.id, Player.instance.playerName) { Score = 16, Rank = 3 }], []),
        ShipOrderLines = [new(1, "turnip", 4, 0, 4), new(2, "carrot", 6, 3, 4), new(3, "grassland", 5, 2, 4)],
    };
}
