/*
 * Plays one session over a real connection: a new player signs up, visits another city and comes
 * home, with Play running frames until each stage is reached.
 */
namespace Pellorin.EndToEnd;

public sealed class SessionTests : RealNetworkTest
{
    [Fact]
    public void A_new_player_returns_to_the_same_account_after_visiting_another_city()
    {
        Play(() => UserManager.instance!.loadedData.Name == "player-1001");
        var account = Assert.Single(Server.Accounts);
        NetworkManager.instance!.AddEvent("OnCollect", [], instant: true);
        Play(() => account.Events.Count == 1);

        GameManager.instance!.VisitMap("Sahar", flushEvents: true);
        Play(() => AppController.MAP_VISIT);
        Assert.Equal("Sahar", UserManager.instance!.loadedData.Name);

        GameManager.instance!.Reload(newSession: true);
        Play(() => !AppController.MAP_VISIT);
        Assert.Equal(account.Player.Id, UserManager.instance!.loadedData.Id);
        // A second account would mean that coming home had signed up a new player.
        Assert.Single(Server.Accounts);
    }
}
