namespace Pellorin.LocalServer;

/// <summary>The ways back into an account from a device that does not know it.</summary>
static class Recovery
{
    public static void AddTo(GameServer server)
    {
        server.Paths["player/requestCode"] = request => RequestCode(server, request["email"] + request["phone"]);
        server.Paths["player/forget"] = request => SendPassword(server, request["email"]);
    }

    /// <returns>The account that the log-in asks for and has the right to, or the status that refuses it.</returns>
    public static (Account? Account, int Status) Find(GameServer server, LoginRequestData login)
    {
        if (login.Password is { Length: > 0 } password)
        {
            var named = server.Accounts.FirstOrDefault(account => Toolbox.ToLatinDigits(account.Player.Name) == Toolbox.ToLatinDigits(login.Name ?? ""));
            return named == null ? (null, 404) : PasswordDigest.Matches(password, named.Data.Password ?? "") ? (named, 200) : (null, 403);
        }
        if (login.RestoreCode is { Length: > 0 } restoreCode)
            return Known(server.Accounts.FirstOrDefault(account => account.Data.RestoreCode == restoreCode));
        if (login.ConfirmationCode is { Length: > 0 } code)
        {
            var address = login.Email + login.Phone;
            if (FindByAddress(server, address) is not { } owner)
                return (null, 404);
            var status = SentCode.Use(server, owner, code, address);
            return (status == 200 ? owner : null, status);
        }
        return Known(FindKnown(server, login));

        static (Account?, int) Known(Account? account) => (account, account == null ? 404 : 200);
    }

    /// <summary>Whose key is on the device. If nobody has such a key, it is damaged, and was that of the last city there.</summary>
    public static Account? FindKnown(GameServer server, LoginRequestData login) =>
        server.Accounts.FirstOrDefault(account => account.Player.Salt == login.Salt) ?? server.FindLast(login.DeviceUDID);

    /// <summary>Of several cities the newest.</summary>
    static Account? FindByAddress(GameServer server, string address) => server.Accounts.LastOrDefault(account =>
        address != "" && (account.Player.EmailAddress == address || account.Player.PhoneVerified && account.Player.PhoneNumber == address));

    static Reply RequestCode(GameServer server, string address)
    {
        if (FindByAddress(server, address) is not { } account)
            return Reply.NotFound;
        SentCode.Send(server, account, address);
        return new(200);
    }

    static Reply SendPassword(GameServer server, string email)
    {
        if (FindByAddress(server, email) is not { } account)
            return Reply.NotFound;
        var password = GameServer.MakeSecret()[..10];
        (account.Data.Password, account.Data.RestoreCode) = (PasswordDigest.Make(password), GameServer.MakeSecret()[..12]);
        server.Letters.Send(email, $"Pellorin: {account.Player.Name} / {account.Data.RestoreCode} / {password}");
        return new(200);
    }
}
