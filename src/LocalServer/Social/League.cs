namespace Pellorin.LocalServer;

/// <summary>Handles the sky cup, a competition for experience between players who have registered a phone number.</summary>
static class League
{
    /// <summary>The name of the sky cup (a competition for experience) and of its ranking in the requests of the game.</summary>
    public const string Name = "vandrel_free";

    /// <summary>
    /// Returns the experience that a player has gained since signing up for the sky cup. Returns 0 for players who have not signed up.
    /// </summary>
    public static int GainedBy(GameServer server, int id) =>
        server.AccountOf(id) is { Data.LeagueStart: > 0 and var start } account ? account.Player.Xp - start : 0;

    public static void AddTo(GameServer server)
    {
        server.LoggingIn += account => // After the registration the game reloads, so the player joins the sky cup at this log-in.
        {
            if (account.Player.CurrentEventName == Name && account.Data.LeagueStart == 0)
                account.Data.LeagueStart = account.Player.Xp;
        };
        server.Paths["vandrel/registerPhone"] = request =>
        {
            if (!request["phone"].All(sign => char.IsAsciiDigit(sign) || "+-() ".Contains(sign))) // Allow phone numbers of all countries.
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
