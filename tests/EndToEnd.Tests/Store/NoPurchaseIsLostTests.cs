using static Pellorin.Core.AppConfig;
using static Pellorin.LocalServer.PaidPack;

namespace Pellorin.EndToEnd;

/// <summary>
/// Buys packs at random, while the connection fails and the game and the server restart at random. In the end, the account must contain
/// each paid pack exactly once, and no other pack.
/// </summary>
/// <remarks>Every run has a seed. A failure names the seed, so that the run can be repeated.</remarks>
public sealed class NoPurchaseIsLostTests : GameplayTest
{
    static readonly string[] names = ["gems_1", "gems_4", "bundle_start", "bundle_i6"];

    /// <summary>The unfinished payments in the player's browser. Each entry is the address that completes one of them.</summary>
    readonly List<string> pages = [];

    List<PaidPack> Paid => (Server.Accounts[0].Data.PaidPacks ?? []).FindAll(pack => pack.State != (int)Stage.ordered);

    [Theory]
    [InlineData(1, Market.Cafebazaar)]
    [InlineData(2, Market.Cafebazaar)]
    [InlineData(3, Market.Cafebazaar)]
    [InlineData(1, Market.GooglePlay)]
    [InlineData(2, Market.GooglePlay)]
    [InlineData(3, Market.GooglePlay)]
    [InlineData(15, Market.Parsian)]
    [InlineData(1, Market.WebView)]
    [InlineData(16, Market.WebView)]
    [InlineData(1, Market.SibcheZarinPal)]
    [InlineData(23, Market.SibcheZarinPal)]
    [InlineData(17, Market.SibcheZarinPal)]
    public void Each_paid_pack_arrives_exactly_once_despite_failures(int seed, Market market)
    {
        // The first frame installs the game's synchronization context. Without it, the test runner would wait for the game's async calls.
        Pass(0.05);
        Configure = config => config.market = market;
        Clock.MoveToEndOfSale(Server, isCheaper: seed % 2 == 0, secondsLeft: 40); // The sale ends while the player is buying.
        Account.DailyRewardLastCollected = Server.Now + 90 * 86400; // Prevents daily presents, because they may contain gems.
        StartGame();
        var random = new Random(seed);
        var before = Account.Pearl;
        var story = new List<string>();
        for (var step = 0; step < 16; step++)
        {
            if (step == 8)
            {
                IsOnline = true;
                // The player returns shortly before the next sale.
                Clock.MoveToBeginOfSale(Server, isCheaper: seed % 2 != 0, secondsLeft: 20);
                StartGame();
            }
            Do(random, story);
        }
        IsOnline = true;
        pages.ForEach(page => Open(page));
        Pass(60);
        var told = $"Seed {seed}, {market}: {string.Join(", ", story)}";
        if (IsPlaying() && !AppController.MAP_VISIT)
        {
            // The server does not know about the levels that the test has added, or about their gems.
            var ofLevels = 2 * (Player.level - Account.Level);
            Assert.True(Player.pearl == Account.Pearl + ofLevels,
                $"{told}: {Player.pearl} gems in the game, {Account.Pearl} at the server");
        }
        StartGame(); // If the game could not verify a purchase, the next log-in adds it.
        Pass(10);

        told += $"; {string.Join(", ", Paid.Select(pack => $"{pack.Sku} {(Stage)pack.State} {pack.IsConsumed}"))}";
        Assert.True(Paid.TrueForAll(pack => pack is { State: >= (int)Stage.credited, IsConsumed: true }), told);
        var expected = before + Paid.Sum(pack => pack.Goods.GetValueOrDefault((int)Resource.Type.gem));
        Assert.True((expected, expected) == (Account.Pearl, Player.pearl),
            $"{told}: {expected} gems, {Account.Pearl} at the server, {Player.pearl} in the game");
    }

    void Do(Random random, List<string> story)
    {
        var what = random.Next(13);
        story.Add(what switch
        {
            4 => "link",
            5 => "line",
            6 => "kill",
            7 => "reload",
            8 => "server",
            9 => "level",
            10 => "visit",
            11 or 12 => "pay",
            _ => "buy",
        });
        switch (what)
        {
            case 4:
                // The link contains an old receipt or a forged one.
                DeepLinkManager.Application_deepLinkActivated(
                    $"{StoreManager.purchaseDeepLinkUrlPrefix}message=&response=0&productId=com.orvik.pellorin.gems_4&token="
                    + (Paid.Count > 0 && random.Next(2) == 0 ? Paid[^1].Receipt : "forged"));
                break;
            case 5:
                IsOnline = !IsOnline;
                break;
            case 6:
                IsOnline = true;
                StartGame();
                break;
            case 7 when IsPlaying():
                GameManager.instance!.Reload(newSession: random.Next(2) == 0);
                break;
            case 8:
                StartServer();
                break;
            case 9 when IsPlaying() && !AppController.MAP_VISIT:
                Player.xp = Player.maxXp;
                Pass(2);
                PopupManager.instance!.RemoveAll();
                break;
            case 10 when IsPlaying():
                GameManager.instance!.VisitMap(AppController.MAP_VISIT ? "" : "آرش", flushEvents: random.Next(2) == 0);
                break;
            case 11 or 12 when pages.Count > 0:
                Open(pages[0]);
                pages.RemoveAt(0);
                break;
            case < 4 when IsPlaying() && PurchaseManager.instance is { packs: not null } store:
                store.Purchase(store.Find("com.orvik.pellorin." + names[random.Next(names.Length)])!);
                Pass(random.NextDouble() * 2);
                if (PopupManager.instance?.openPopups.OfType<MobileNumberRequestPopup>().LastOrDefault() is { } question)
                    OpenBrowser(question);
                else if (PopupManager.instance?.openPopups.OfType<ConfirmListPopup>().LastOrDefault() is { } dialog)
                    dialog.SceneObject.GetInChildren<ListUI>()!.ItemClicked(0, dispatchChangeEvent: true);
                break;
        }
        Pass(random.NextDouble() < 0.5 ? random.NextDouble() : random.NextDouble() * 20);
    }

    /// <summary>Confirms the mobile number and opens the payment page. The player may pay at once or return to the page later.</summary>
    void OpenBrowser(MobileNumberRequestPopup question)
    {
        UserPrefs.SetString(UserPrefs.prefKey.last_phone_number_entered_for_payment, "09120000000");
        question.CallAcceptEvent(null);
        question.Close();
        Pass(1);
        if (Device.OpenedLinks.Count == 0)
            return; // There is no connection, so no page has opened.
        var page = Open(Device.OpenedLinks[^1]);
        Device.OpenedLinks.Clear();
        var order = page.Split("order=")[1].Split('&')[0];
        pages.Add($"http://server/shop/endwebpayment?order={order}&end=pay&market={AppController.instance!.market}");
    }

    string Open(string address)
    {
        var page = Server.Handle(new(HttpMethod.Get, address)).GetAwaiter().GetResult();
        return page.Content.ReadAsStringAsync().GetAwaiter().GetResult();
    }

    static bool IsPlaying() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled };
}
