/*
 * Checks the player's settings on their own, without a player or a server. Values are stored as
 * text under a key and converted when they are read, and the achievement methods refuse other
 * keys.
 */
namespace Pellorin.Players;

public class ProfileKeyValueManagerTests
{
    readonly ProfileKeyValueManager profile = new();

    [Theory]
    [InlineData("12", 12, 12)]
    [InlineData("5000000000", 0, 5_000_000_000)]
    [InlineData("abc", 0, 0)]
    [InlineData(null, 0, 0)]
    public void A_setting_that_is_not_a_number_reads_as_zero(string? stored, int number, long longNumber)
    {
        // With null, the key is never set, so the reads must cope with a missing entry. 5000000000
        // is too large for an int, which then gives 0, but fits into a long.
        if (stored != null)
            profile.setVariable("rovuv.boost_expire_date", new(stored));
        Assert.Equal((number, longNumber), (profile.GetSettingsInt("rovuv.boost_expire_date"), profile.rovuvBoostExpireDate));
        Assert.Equal(stored ?? "", profile.getVariable("rovuv.boost_expire_date").AsString);
    }

    [Fact]
    public void Achievement_states_accept_only_achievement_keys()
    {
        Assert.False(profile.AchievementExists("achievement_money_maker"));
        profile.SetAchievementState("achievement_money_maker", 2);
        Assert.True(profile.AchievementExists("achievement_money_maker"));
        Assert.Equal(2, profile.GetAchievementState("achievement_money_maker"));
        Assert.Equal("Invalid achievement key",
            Assert.Throws<ArgumentException>(() => profile.SetAchievementState("flag.rate", 1)).Message);
        Assert.Throws<ArgumentException>(() => profile.GetAchievementState("flag.rate"));
        // Neither the lookups nor the refused write have added an entry.
        Assert.Single(profile.Settings);
    }
}
