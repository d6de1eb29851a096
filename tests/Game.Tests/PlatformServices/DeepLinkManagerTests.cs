/*
 * Checks how a deep link is held, matched against the patterns of registered handlers and
 * delivered. A link that arrives before DeepLinkManager.Init waits for that call, while a later
 * one is delivered as soon as it is activated. The handlers write names into a list, which shows
 * who was called and in what order.
 */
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
        // The second Init must not deliver the waiting link again, or the names would appear
        // twice.
        DeepLinkManager.Init();
        Assert.Equal(expected, string.Join(' ', heard));
        // The token inside the link must stay out of the log.
        Assert.DoesNotContain(LogLines(), line => line.Contains("receipt"));
    }

    [Fact]
    public void A_handler_that_unregisters_itself_does_not_keep_a_deep_link_from_the_next_handler()
    {
        Start();
        DeepLinkManager.Init();
        var heard = new List<string>();
        // This handler changes the registrations while a link is being delivered. The second
        // handler must still get that link, and the next link must reach only the second one.
        DeepLinkManager.RegisterDeepLinkHandler("purchase", _ =>
        {
            heard.Add("first");
            DeepLinkManager.UnregisterDeepLinkHandler("purchase");
        }, callRightNowIfMatch: false);
        DeepLinkManager.RegisterDeepLinkHandler("verify", _ => heard.Add("second"), callRightNowIfMatch: false);
        DeepLinkManager.Application_deepLinkActivated(Link);
        DeepLinkManager.Application_deepLinkActivated(Link);
        Assert.Equal(["first", "second", "second"], heard);
    }

    [Fact]
    public void A_deep_link_is_not_passed_on_after_a_handler_has_failed()
    {
        Start();
        DeepLinkManager.Init();
        var heard = new List<string>();
        // Handlers with the same pattern are kept side by side and called in order of
        // registration. The exception from "second" ends the delivery before "third", but must not
        // escape to the caller.
        foreach (var name in (string[])["first", "second", "third"])
            DeepLinkManager.RegisterDeepLinkHandler("purchase", _ =>
            {
                heard.Add(name);
                if (name == "second")
                    throw new FormatException("half a link");
            }, callRightNowIfMatch: false);
        DeepLinkManager.Application_deepLinkActivated(Link);
        Assert.Equal(["first", "second"], heard);
        DeepLinkManager.RegisterDeepLinkHandler("purchase", _ => heard.Add("late"), callRightNowIfMatch: true);
        // The link is still held after the failed delivery, so a late handler that asks for an
        // immediate call gets it.
        Assert.Equal("late", heard[^1]);
    }
}
