namespace Pellorin.PlatformServices;

public sealed class DeepLinkManagerTests : GameTest
{
    const string Link = "pellorin://action/purchase/verify?token=receipt";

    [Theory]
    [InlineData(Link, "purchase open")]
    [InlineData("pellorin://action/visit", "open")]
    [InlineData("https://pellorin.example", "")]
    public void A_deep_link_reaches_every_handler_with_a_matching_pattern(string link, string expected)
    {
        Start();
        var heard = new List<string>();
        DeepLinkManager.Application_deepLinkActivated(link); // The link that starts the game arrives before any handler is registered.
        DeepLinkManager.RegisterDeepLinkHandler("purchase/verify", _ => heard.Add("purchase"), callRightNowIfMatch: false);
        DeepLinkManager.RegisterDeepLinkHandler("^pellorin://action", _ => heard.Add("open"), callRightNowIfMatch: false);
        Assert.Empty(heard);
        DeepLinkManager.Init();
        DeepLinkManager.Init();
        Assert.Equal(expected, string.Join(' ', heard));
        Assert.DoesNotContain(LogLines(), line => line.Contains("receipt"));
    }

    [Fact]
    public void A_deep_link_is_handled_only_once_even_if_a_handler_fails()
    {
        Start();
        DeepLinkManager.Init();
        var heard = 0;
        DeepLinkManager.RegisterDeepLinkHandler("purchase", _ => throw new FormatException("half a link"), callRightNowIfMatch: false);
        DeepLinkManager.RegisterDeepLinkHandler("purchase", _ => heard++, callRightNowIfMatch: false);
        DeepLinkManager.Application_deepLinkActivated(Link);
        // The next session registers its handlers again.
        DeepLinkManager.RegisterDeepLinkHandler("purchase", _ => heard++, callRightNowIfMatch: true);
        Assert.Equal(1, heard);
    }
}
