using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

public sealed class OptionsTests
{
    [Fact]
    public void Help_names_every_language() =>
        Assert.All(Localization.Shipped, language => Assert.Contains($"{language}", Options.Help));

    /// <summary>A payment page returns the player to the game with a link, which the system passes to a new process.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(true, "pellorin://paid", "--data", "city")]
    [InlineData(false, "pellorin://paid", "--language", "de_DE")]
    public void A_running_game_accepts_a_link_but_no_other_options(bool isAccepted, params string[] arguments) =>
        Assert.Equal(isAccepted, Options.Parse(arguments).SuitsRunningGame);
}
