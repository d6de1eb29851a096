/*
 * Buys packs through the game's store and compares the player's goods in the game with the account
 * at the server. Buy starts a purchase, waits for the payment dialog and answers it; the tests
 * then check that both sides have gained the same, or nothing.
 */
using Pellorin.Players;
using Pellorin.Store;
using Pellorin.Ui;

namespace Pellorin.LocalServer;

/// <summary>From a tap on a pack to its goods, in the game and at the server.</summary>
public sealed class PurchaseTests : LifeTest
{
    const int Pay = 0, Fail = 1;

    static PurchaseManager Catalogue => PurchaseManager.instance!;

    [Theory]
    [InlineData("gems_2", "gem 80")]
    [InlineData("bundle_start", "gem 120, money 2000, brick 5, pin 5")]
    public void APaidPackArrivesOnBothSides(string name, string goods)
    {
        // Turns "gem 120, money 2000" into the pairs (gem, 120) and (money, 2000).
        var expected = goods.Split(", ").Select(item => item.Split(' '))
            .Select(item => (Type: Enum.Parse<Resource.Type>(item[0]), Count: int.Parse(item[1]))).ToList();
        // Must be read before the purchase, since only the increase is checked: 10 gems and a pack
        // of 80 make 90 on both sides.
        var before = expected.ConvertAll(item => (Game: Player.GetResourceCount(item.Type), Server: OfServer(item.Type)));
        Buy(name, Pay);
        Assert.Equal(expected.Zip(before, (item, old) => (old.Game + item.Count, old.Server + item.Count)),
            expected.Select(item => (Player.GetResourceCount(item.Type), OfServer(item.Type))));
        Assert.False(StoreManager.IsWaiting);
    }

    [Fact]
    public void AFailedOrCancelledPaymentGivesNothing()
    {
        var gems = Player.pearl;
        Buy("gems_1", Fail);
        Assert.IsType<ConfirmListPopup>(Assert.Single(PopupManager.instance!.openPopups));
        PopupManager.instance.RemoveAll();
        Buy("gems_1", null);
        Assert.Equal((gems, gems, false), (Player.pearl, Account.Pearl, StoreManager.IsWaiting));
    }

    /// <summary>
    /// The answer is the index of a line in the dialog; null closes the dialog without choosing.
    /// </summary>
    void Buy(string name, int? answer)
    {
        Assert.True(Catalogue.Purchase(Catalogue.Find("com.orvik.pellorin." + name)!));
        Assert.False(Catalogue.Purchase(Catalogue.packs![0])); // one after the other
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        var dialog = (ConfirmListPopup)PopupManager.instance!.openPopups[^1];
        Pass(0.5);
        if (answer is { } chosen)
            dialog.SceneObject.GetInChildren<ListUI>()!.ItemClicked(chosen, dispatchChangeEvent: true);
        else
            dialog.Close();
        Pass(5);
    }

    /// <summary>
    /// Gems and money have their own fields in the account; an item missing from the storage counts
    /// as 0.
    /// </summary>
    int OfServer(Resource.Type type) => type switch
    {
        Resource.Type.gem => Account.Pearl,
        Resource.Type.money => Account.Money,
        _ => Account.Storage.GetValueOrDefault((int)type),
    };
}
