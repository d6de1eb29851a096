namespace Pellorin.PlatformServices;

public sealed class DeepLinkManagerTests : GameTest
{
    const string Link = "pellorin://action/purchase/verify?token=receipt";

    [Theory]
    [InlineData(Link, "purchase open")]
    [InlineData("pellorin://action/visit", "open")]
    [InlineData("https://pellorin.example", "")]
    public void EveryHandlerThatUnderstandsALinkGetsIt(string link, string expected)
    {
        Start();
        var heard = new List<string>();
        DeepLinkManager.Application_deepLinkActivated(link); // the one that opens the game
        DeepLinkManager.RegisterDeepLinkHandler("purchase/verify", _ => heard.Add("purchase"), callRightNowIfMatch: false);
        DeepLinkManager.RegisterDeepLinkHandler("^pellorin://action", _ => heard.Add("open"), callRightNowIfMatch: false);
        Assert.Empty(heard);
        DeepLinkManager.Init();
        DeepLinkManager.Init();
        Assert.Equal(expected, string.Join(' ', heard));
        Assert.DoesNotContain(LogLines(), line => line.Contains("receipt"));
    }
}
