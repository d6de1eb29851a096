namespace Pellorin.LocalServer;

/// <summary>The league for which one registers by phone.</summary>
static class League
{
    /// <summary>Its board has the same.</summary>
    public const string Name = "vandrel_free";

    /// <summary>What a player has gained since he came in.</summary>
    public static int GainedBy(GameServer server, int id) =>
        server.AccountOf(id) is { Data.LeagueStart: > 0 and var start } account ? account.Player.Xp - start : 0;

    public static void AddTo(GameServer server)
    {
        server.LoggingIn += account => // the game restarts to let him in
        {
            if (account.Player.CurrentEventName == Name && account.Data.LeagueStart == 0)
                account.Data.LeagueStart = account.Player.Xp;
        };
        server.Paths["vandrel/registerPhone"] = request =>
        {
            if (!request["phone"].All(sign => char.IsAsciiDigit(sign) || "+-() ".Contains(sign))) // of any country
                return new(400);
            SentCode.Send(server, request.Account, request["phone"]);
            return new(200);
        };
        server.Once("vandrel/completeRegistration", request =>
        {
            if (SentCode.Use(server, request.Account, request["verifyCode"], request["phone"]) != 200)
                return new(400);
            request.Account.Player.CurrentEventName = Name;
            return new(200);
        });
    }
}
