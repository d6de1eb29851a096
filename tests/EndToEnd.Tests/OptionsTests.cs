using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

public sealed class OptionsTests
{
    [Fact]
    public void Help_names_every_language() =>
        Assert.All(Localization.Shipped, language => Assert.Contains($"{language}", Options.Help));
}
