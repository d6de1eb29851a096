namespace Pellorin.LocalServer;

/// <summary>The league for which one registers by phone.</summary>
static class League
{
    const string Name = "vandrel_free", Start = "skyCup.start";

    /// <summary>What the player has gained since he signed up.</summary>
    public static int GainedBy(Account account) =>
        account.Player.SettingsData.SettingsData.TryGetValue(Start, out var start) ? account.Player.Xp - int.Parse(start) : 0;

    public static void AddTo(GameServer server)
    {
        server.LoggingIn += account =>
        {
            if (account.Player.CurrentEventName == Name) // the game restarts after he has signed up
                account.Player.SettingsData.SettingsData.TryAdd(Start, account.Player.Xp.ToString());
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
