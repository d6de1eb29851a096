namespace Pellorin.EndToEnd;

/// <summary>Moves the test's clock to a sale. During a sale, packs are either cheaper or contain more.</summary>
static class SaleClock
{
    public static void MoveToEndOfSale(this TestClock clock, GameServer server, bool isCheaper, int secondsLeft) =>
        clock.MoveDate(NextSale(server, isCheaper) + Ask(server, "saleLength") - server.Now - secondsLeft);

    public static void MoveToBeginOfSale(this TestClock clock, GameServer server, bool isCheaper, int secondsLeft) =>
        clock.MoveDate(NextSale(server, isCheaper) - server.Now - secondsLeft);

    /// <summary>Returns the start of the next sale of the given type. The two types of sale take turns.</summary>
    static int NextSale(GameServer server, bool isCheaper)
    {
        var interval = Ask(server, "saleInterval");
        return ((server.Now / interval / 2 + 1) * 2 + (isCheaper ? 0 : 1)) * interval;
    }

    static int Ask(GameServer server, string term) => server.Accounts[0].Ask(term, "store").AsInt;
}
