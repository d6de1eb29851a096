using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.EndToEnd;

/// <summary>
/// Performs most actions of a player in random order, while the connection fails and the game and the server restart at random. Everything
/// that the player has done must still be there afterwards.
/// </summary>
/// <remarks>The same seed repeats nearly the same run. Only the goods of the trader differ.</remarks>
public sealed partial class NothingIsLostTests : RandomPlayTest
{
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

    public static TheoryData<int> Seeds => ReadSeeds("1-3");

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Everything_the_player_has_done_survives_failures_and_restarts(int seed)
    {
        random = new(seed);
        try
        {
            Begin();
            var deeds = PlayerActions;
            random.Shuffle(deeds);
            foreach (var deed in deeds)
            {
                deed();
                Pass(0.1);
                if (random.Next(4) == 0)
                    Failures[random.Next(Failures.Length)]();
                if (IsAskedToReload)
                    ComeBack(Reload);
            }
            ComeBack(StartGame);
            Assert.True(SentEvents.Count > deeds.Length / 3,
                $"The player has performed only {SentEvents.Count} actions: {string.Join("\n", SentEvents)}");
        }
        catch (Exception error)
        {
            throw new InvalidOperationException($"With seed {seed}: {error.Message}", error);
        }
    }

    static bool IsAskedToReload =>
        PopupManager.instance!.openPopups.Exists(popup => popup.type == PopupManager.PopupType.noInternetConnection);

    /// <summary>
    /// Gives the player gems, gifts, and a friend who has joined the game through an invitation, so that every action has something to act
    /// on.
    /// </summary>
    void Begin()
    {
        (Account.Money, Account.Pearl) = (100_000, 2000);
        Account.Orders.ForEach(order => order.Reward = new() { [(int)Resource.Type.brick] = 1 });
        Write(MESSAGE_EVENT_GIFT, "Marlo");
        Server.Write((int)Player.id, MESSAGE_EVENT_RESOURCE_PACKAGE, 0, "coop_ship_load_too_late", Server.Now,
            data: """{"reason": "coop", "resources": {"carrot": 2}}""");
        friend = Register("Friend");
        friend.Player.Level = 20;
        As(friend, "relation/invitedByFriend", $"invitationCode={Player.loadedData.InvitationCode}");
        // By then, the player's tribe has won a chest and is loading the first ship of the next race.
        Clock.Advance(TimeSpan.FromMinutes(14 * 60 + 26));
        StartGame();
        Ask(DonationRequestManager.SendDonationRequst(new("carrot", 3)));
        Server.Donate(Server.TribeOf((int)Player.id)!, friend.Id,
            Server.FindRequest(DonationRequestManager.lastDoantionRequestOfCurrentPlayer!.Id)!, Server.Now);
        Pass(1);
        Remember(); // The gifts that the player has now must not come back after the player has collected them.
    }

    /// <summary>Presses the last visible button with the given text key, if there is one.</summary>
    static void PressIfShown(string key) =>
        App.Scenes.FindAll<TextLocalization>().LastOrDefault(text => text.localizationKey == key && text.IsActive)
            ?.SceneObject.GetInParents<Button>()?.Click();

    /// <summary>Accepts the newest popup of the given type, if one is open.</summary>
    void AcceptIfOpen<T>() where T : BaseConfirmPopup
    {
        Pass(0.1); // A popup takes no answer before its first frame.
        PopupManager.instance!.openPopups.OfType<T>().LastOrDefault()?.acceptButton!.Click();
    }

    /// <summary>Remembers what the player has, ends the session, and checks that the next session loads the same.</summary>
    void ComeBack(Action restart)
    {
        Remember();
        IsOnline = true;
        restart();
    }
}
