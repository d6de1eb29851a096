namespace Pellorin.LocalServer;

/// <summary>Updates the player's account on the server when the player buys goods from the trader.</summary>
/// <remarks>The trader's offers exist only in the game, so the server only receives what was bought.</remarks>
static class Dealer
{
    public static void AddTo(GameServer server)
    {
        server.On("OnSystemBuy", action => action.Account.Fire("OnSystemBuy", action.Building,
            ("product", action["product"]), ("count", action.Number("count")), ("costType", action["costType"]),
            // The server has already deducted the gems, as it does for every event, so the rules must not deduct them again.
            ("costAmount", action["costType"] == "gem" ? 0 : action.Number("costAmount"))));
    }
}
