namespace Pellorin.LocalServer;

/// <summary>
/// Lets players log in to their accounts on a device that does not know the account, with a password, a restore code or a confirmation
/// code.
/// </summary>
static class Recovery
{
    public static void AddTo(GameServer server)
    {
        server.Paths["player/requestCode"] = request => RequestCode(server, request["email"] + request["phone"], request.Sender);
        server.Paths["player/forget"] = request => SendPassword(server, request["email"], request.Sender);
    }

    /// <summary>Finds the account for a log-in and checks whether the player has access to it.</summary>
    /// <returns>The account and status 200, or null and the HTTP status of the refusal.</returns>
    public static (Account? Account, int Status) Find(GameServer server, LoginRequestData login)
    {
        if (login.Password is { Length: > 0 } password)
        {
            var named = server.Accounts.FirstOrDefault(account => Profiles.IsSameName(account.Player.Name, login.Name ?? ""));
            return named == null ? (null, 404) : PasswordDigest.Matches(password, named.Data.Password ?? "") ? (named, 200) : (null, 403);
        }
        if (login.RestoreCode is { Length: > 0 } restoreCode)
            return Known(server.Accounts.FirstOrDefault(account => account.Data.RestoreCode == restoreCode));
        if (login.ConfirmationCode is { Length: > 0 } code)
        {
            var address = login.Email + login.Phone;
            if (FindByAddress(server, address, FindKnown(server, login)) is not { } owner)
                return (null, 404);
            var status = SentCode.Use(server, owner, code, address);
            return (status == 200 ? owner : null, status);
        }
        return Known(FindKnown(server, login));

        static (Account?, int) Known(Account? account) => (account, account == null ? 404 : 200);
    }

    /// <summary>Returns the account whose key is in the log-in request, or else the account that was used last on the device.</summary>
    /// <remarks>If no account has the key, the key was damaged on the device.</remarks>
    public static Account? FindKnown(GameServer server, LoginRequestData login) =>
        server.Accounts.FirstOrDefault(account => account.Player.Salt == login.Salt) ?? server.FindLast(login.DeviceUDID);

    /// <summary>Returns the newest account with the given e-mail address or verified phone number, or null.</summary>
    /// <remarks>Ignores the case of letters, because players may have written the address differently when they registered it.</remarks>
    /// <param name="current">
    /// The account that the player is leaving, or null. Returned only if no other account has the address.
    /// </param>
    static Account? FindByAddress(GameServer server, string address, Account? current) => server.Accounts.Where(account =>
        address != "" && (address.Equals(account.Player.EmailAddress, StringComparison.OrdinalIgnoreCase)
            || account.Player.PhoneVerified && account.Player.PhoneNumber == address))
        .OrderBy(account => account != current).LastOrDefault();

    static Reply RequestCode(GameServer server, string address, Account? current)
    {
        if (FindByAddress(server, address, current) is not { } account)
            return Reply.NotFound;
        SentCode.Send(server, account, address);
        return new(200);
    }

    static Reply SendPassword(GameServer server, string email, Account? current)
    {
        if (FindByAddress(server, email, current) is not { } account)
            return Reply.NotFound;
        var password = GameServer.MakeSecret()[..10];
        (account.Data.Password, account.Data.RestoreCode) = (PasswordDigest.Make(password), GameServer.MakeSecret()[..12]);
        server.Letters.Send(email, $"Pellorin: {account.Player.Name} / {account.Data.RestoreCode} / {password}");
        return new(200);
    }
}
