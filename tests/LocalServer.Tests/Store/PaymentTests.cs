using System.Text;

namespace Pellorin.LocalServer;

public sealed class PaymentTests : ServerTest
{
    const string Bundle = "com.orvik.pellorin.bundle_start";
    const int Ok = 200, NotFound = 404;

    /// <summary>
    /// A modified game could claim that an order is paid. A game that got no response sends its receipt again, and a browser may load the
    /// address that confirms the payment again.
    /// </summary>
    [Theory]
    [InlineData("billing/pay")]
    [InlineData("shop/endwebpayment")]
    public async Task A_bundle_is_given_once_and_only_after_its_payment(string pay)
    {
        await Post<LoadData>("player/signup");
        var player = Server.Accounts.Single().Player;
        var gems = player.Pearl;
        var receipt = await (await Send("billing/order", Encoding.UTF8.GetBytes($"sku={Bundle}"))).Content.ReadAsStringAsync();

        Assert.Equal(NotFound, await Ask("shop/payment"));
        Assert.Equal(Ok, await Ask(pay));
        // Until the server has added the contents of the bundle, the store must not forget the payment.
        Assert.Equal(NotFound, await Ask("billing/consume"));
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(Ok, await Ask("shop/payment"));
            Assert.Equal(Ok, await Ask(pay));
        }

        Assert.Equal(gems + 120, player.Pearl);
        Assert.Equal([Bundle], player.PurchasedSingleUseBundles!);

        async Task<int> Ask(string path) =>
            (int)(await Send(path, Encoding.UTF8.GetBytes($"receipt={receipt}&sku={Bundle}&order={receipt}&end=pay"))).StatusCode;
    }
}
