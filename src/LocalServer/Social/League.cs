namespace Pellorin.LocalServer;

/// <summary>The league for which one registers by phone.</summary>
static class League
{
    public static void AddTo(GameServer server)
    {
        server.Paths["vandrel/registerPhone"] = request =>
        {
            if (!request["phone"].All(sign => char.IsAsciiDigit(sign) || "+-() ".Contains(sign))) // of any country
                return new(400);
            SentCode.Send(server, request.Account, request["phone"]);
            return new(200);
        };
        server.Paths["vandrel/completeRegistration"] = request =>
        {
            if (SentCode.Use(server, request.Account, request["verifyCode"], request["phone"]) != 200)
                return new(400);
            request.Account.Player.CurrentEventName = "vandrel_free";
            return new(200);
        };
    }
}
