namespace Pellorin.LocalServer;

/// <summary>The dealer comes in the game alone: the server only hears what he sold.</summary>
static class Dealer
{
    public static void AddTo(GameServer server)
    {
        server.On("OnSystemBuy", action => action.Account.Fire("OnSystemBuy", action.Building,
            ("product", new(action["product"])), ("count", new(action.Number("count"))), ("costType", new(action["costType"])),
            // gems are taken already, as with every event
            ("costAmount", new(action["costType"] == "gem" ? 0 : action.Number("costAmount")))));
    }
}
