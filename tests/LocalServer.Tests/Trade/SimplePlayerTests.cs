/*
 * Lets a simulated player work through the game content and fails when he waits too long for a
 * customer, for building material or for a new level. Both tests call PlayMinute on a SimplePlayer
 * and remember the value of Minutes at the last good moment, so each gap is a difference of two
 * such values. The first test plays without a break, the second in short visits with Leave between
 * them.
 */
namespace Pellorin.LocalServer;

/// <summary>
/// Plays the first days of a player who always does the next useful thing. These tests show whether the orders and rewards of customers and
/// caravans are balanced.
/// </summary>
public sealed class SimplePlayerTests : RulesTest
{
    [Fact]
    public void Until_level_12_there_are_always_customers_to_serve_and_material_to_build()
    {
        var player = new SimplePlayer(Content);
        var (served, lastServed, longestWithoutCustomer) = (0, 0, 0);
        var (lastBuilding, longestWithoutMaterial) = (0, 0);
        while (player.Level < 12)
        {
            player.PlayMinute();
            // Only a rise of Served restarts the gap. If the last customer was served at minute
            // 100 and none by minute 161, the gap is 61 and the test fails.
            if (player.Served > served)
                (served, lastServed) = (player.Served, player.Minutes);
            if (player.LacksMaterialFor == null)
                lastBuilding = player.Minutes;
            longestWithoutCustomer = Math.Max(longestWithoutCustomer, player.Minutes - lastServed);
            longestWithoutMaterial = Math.Max(longestWithoutMaterial, player.Minutes - lastBuilding);
            // Also ends the loop if level 12 is never reached.
            Assert.True(player.Minutes < 24 * 60,
                $"After a day the player is only at level {player.Level}. Missing material for: {player.LacksMaterialFor}.");
        }

        Assert.InRange(longestWithoutCustomer, 0, 60);
        Assert.InRange(longestWithoutMaterial, 0, 60);
    }

    /// <summary>Each visit takes ten minutes: in the morning, at noon and in the evening.</summary>
    [Fact]
    public void A_player_with_three_visits_a_day_makes_steady_progress_until_level_40()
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
            player.DismissOldCustomers();
            if (player.Level > level)
                (level, reached) = (player.Level, player.Minutes);
            Assert.True(player.Minutes - reached < 4 * Day, $"The player stays at level {level} for four days.");
            Assert.True(player.Minutes - lastServed < 2 * Day, $"At level {level} the player could not serve any customer for two days.");
            Assert.True(player.Minutes - lastBuilding < 1.5 * Day,
                $"At level {level} the player waits too long for material for {player.LacksMaterialFor}.");
            // With ten minutes of play each, visits begin 5, 5 and 14 hours apart: 300 + 300 + 840
            // = 1440 minutes, exactly one day.
            player.Leave(visit % 3 == 0 ? 14 * 60 - 10 : 5 * 60 - 10);
        }
        // The division drops the rest, so 45 days and 23 hours still count as 45.
        Assert.InRange(player.Minutes / Day, 30, 45);
        Assert.InRange(player.Rank, 1, 5);
    }
}
