namespace Pellorin.LocalServer;

/// <summary>
/// Registers the city name, e-mail address, phone number and platform accounts with which players can return to their accounts.
/// </summary>
static class Registration
{
    /// <summary>The maximum length of the names of players and tribes.</summary>
    public const int MaxNameLength = 20;

    /// <summary>The first byte of a serialized <see cref="SocialInfo"/>, by which the server distinguishes it from a form.</summary>
    /// <remarks>Forms and records have the same content type, but no form starts with this byte.</remarks>
    const byte FirstOfSocialInfo = 0x18;

    public static void AddTo(GameServer server)
    {
        server.Paths["player/signin"] = request => SignIn(server, request);
        server.Once("player/verifyPhone", request => VerifyPhone(server, request));
        server.Paths["player/signout"] = request => DropLink(request);
        // No confirmation link is sent, so the e-mail address counts as confirmed at the next log-in.
        server.LoggingIn += account => account.Player.Verified |= account.Player.EmailAddress != null;
    }

    static Reply SignIn(GameServer server, GameRequest request) =>
        request.Body is [FirstOfSocialInfo, ..] ? Link(server, request.Account, request.Read<SocialInfo>())
        : request["name"] != "" ? Name(server, request)
        : request["phone"] != "" ? RegisterPhone(server, request.Account, request["phone"])
        : RegisterEmail(request.Account, request["email"]);

    static Reply Name(GameServer server, GameRequest request)
    {
        var (account, name) = (request.Account, request["name"]);
        if (name.Length > MaxNameLength)
            return new(406);
        if (name != account.Player.Name && server.IsTaken(name))
            return new(409, ThriftCodec.ToBytes(new NetworkResultData { Suggestions = Suggest(server, name) }));
        account.Player.Name = name;
        if (request["password"] is { Length: > 0 } password)
            account.Data.Password = PasswordDigest.Make(password);
        return new(200);
    }

    static List<string> Suggest(GameServer server, string name)
    {
        var start = name[..Math.Min(name.Length, MaxNameLength - 4)];
        return [.. Enumerable.Range(2, 999).Select(number => $"{start} {number}").Where(free => !server.IsTaken(free)).Take(3)];
    }

    static Reply RegisterEmail(Account account, string email)
    {
        if (!Toolbox.ValidateEmailAddress(email))
            return new(406);
        (account.Player.EmailAddress, account.Player.Verified) = (email, false);
        return new(200);
    }

    static Reply RegisterPhone(GameServer server, Account account, string phone)
    {
        if (!Toolbox.IsValidPhoneNumber(phone))
            return new(406);
        if (server.Accounts.Any(other => other != account && other.Player.PhoneVerified && other.Player.PhoneNumber == phone))
            return new(409);
        SentCode.Send(server, account, phone);
        return new(200);
    }

    static Reply VerifyPhone(GameServer server, GameRequest request)
    {
        var account = request.Account;
        var status = SentCode.Use(server, account, request["code"]);
        if (status == 200)
            (account.Player.PhoneNumber, account.Player.PhoneVerified) = (account.Data.Code!.Address, true);
        return new(status);
    }

    /// <summary>
    /// Links a platform account with the player's city, or returns the key to another city if the account is already linked with that city.
    /// </summary>
    static Reply Link(GameServer server, Account account, SocialInfo person)
    {
        var linked = server.Accounts.FirstOrDefault(other => other.Data.Links?.Contains(person.Id) == true)
            ?? FindSampleCity(server, person);
        if (linked == null)
            (account.Data.Links ??= []).Add(person.Id);
        var record = server.Describe((linked ?? account).Id);
        record.PhotoUrl = linked?.Player.Salt ?? "";
        return record;
    }

    /// <summary>Creates an account with the city "Yara" if the platform account has the same name as the owner of that city.</summary>
    /// <returns>The new account, or null if the names differ or the account already exists.</returns>
    static Account? FindSampleCity(GameServer server, SocialInfo person)
    {
        var city = server.Content.CreateOtherCity("Yara");
        var name = city.Name; // Register gives the new account another name, so remember the owner's name.
        if (name != person.Name || server.Accounts.Any(account => account.Player.Name == name))
            return null;
        var account = server.Register(city);
        (account.Player.Name, account.Data.Links) = (name, [person.Id]);
        return account;
    }

    static Reply DropLink(GameRequest request)
    {
        request.Account.Data.Links?.Remove(request.Read<SocialInfo>().Id);
        return new(200);
    }
}
