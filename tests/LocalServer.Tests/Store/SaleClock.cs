namespace Pellorin.LocalServer;

static class SaleClock
{
    /// <summary>Goes to the last seconds of a sale in which packs are cheaper, or hold more.</summary>
    public static void MoveToEndOfSale(this TestClock clock, GameServer server, bool isCheaper, int secondsLeft)
    {
        var interval = server.Accounts[0].Ask("saleInterval", "store").AsInt;
        var end = ((server.Now / interval / 2 + 1) * 2 + (isCheaper ? 0 : 1)) * interval + server.Accounts[0].Ask("saleLength", "store").AsInt;
        clock.MoveDate(end - server.Now - secondsLeft);
    }
}
