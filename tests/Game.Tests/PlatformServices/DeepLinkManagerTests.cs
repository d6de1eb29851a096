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

    [Fact]
    public void ALinkIsFollowedOnceAlsoWhenAHandlerFails()
    {
        Start();
        DeepLinkManager.Init();
        var heard = 0;
        DeepLinkManager.RegisterDeepLinkHandler("purchase", _ => throw new FormatException("half a link"), callRightNowIfMatch: false);
        DeepLinkManager.RegisterDeepLinkHandler("purchase", _ => heard++, callRightNowIfMatch: false);
        DeepLinkManager.Application_deepLinkActivated(Link);
        DeepLinkManager.RegisterDeepLinkHandler("purchase", _ => heard++, callRightNowIfMatch: true); // as the next session does
        Assert.Equal(1, heard);
    }
}
