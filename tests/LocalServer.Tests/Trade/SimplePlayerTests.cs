namespace Pellorin.LocalServer;

/// <summary>
/// The first days of somebody who only does what is at hand. What customers and caravans ask for and bring is tuned by them.
/// </summary>
public sealed class SimplePlayerTests : RulesTest
{
    [Fact]
    public void ThereIsAlwaysSomebodyToServeAndSomethingToBuild()
    {
        var player = new SimplePlayer(Content);
        var (served, lastServed, longestWithoutCustomer) = (0, 0, 0);
        var (lastBuilding, longestWithoutMaterial) = (0, 0);
        while (player.Level < 12)
        {
            player.PlayMinute();
            if (player.Served > served)
                (served, lastServed) = (player.Served, player.Minutes);
            if (player.LacksMaterialFor == null)
                lastBuilding = player.Minutes;
            longestWithoutCustomer = Math.Max(longestWithoutCustomer, player.Minutes - lastServed);
            longestWithoutMaterial = Math.Max(longestWithoutMaterial, player.Minutes - lastBuilding);
            Assert.True(player.Minutes < 24 * 60, $"After a day he is at level {player.Level}, and lacks material for {player.LacksMaterialFor}.");
        }

        Assert.InRange(longestWithoutCustomer, 0, 60);
        Assert.InRange(longestWithoutMaterial, 0, 60);
    }
}
