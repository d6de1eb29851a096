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

    /// <summary>Ten minutes in the morning, at noon and in the evening: each level takes a few days at most.</summary>
    [Fact]
    public void WhoComesThreeTimesADayGetsOnUntilLevel40()
    {
        const int Day = 24 * 60;
        var player = new SimplePlayer(Content);
        var (level, reached, served, lastServed, lastBuilding) = (1, 0, 0, 0, 0);
        for (var visit = 1; player.Level < 40; visit++)
        {
            for (var minute = 0; minute < 10; minute++)
            {
                player.PlayMinute();
                if (player.Served > served)
                    (served, lastServed) = (player.Served, player.Minutes);
                if (player.LacksMaterialFor == null)
                    lastBuilding = player.Minutes;
            }
            player.SendAway();
            if (player.Level > level)
                (level, reached) = (player.Level, player.Minutes);
            Assert.True(player.Minutes - reached < 4 * Day, $"He stays at level {level}.");
            Assert.True(player.Minutes - lastServed < 2 * Day, $"At level {level} he can serve nobody.");
            Assert.True(player.Minutes - lastBuilding < 1.5 * Day, $"At level {level} he waits for material for {player.LacksMaterialFor}.");
            player.Leave(visit % 3 == 0 ? 14 * 60 - 10 : 5 * 60 - 10);
        }
        Assert.InRange(player.Minutes / Day, 30, 45);
    }
}
