namespace Pellorin.LocalServer;

/// <summary>What makes a player's account findable: its name, his addresses, his accounts elsewhere.</summary>
static class Registration
{
    /// <summary>Of players and tribes.</summary>
    public const int MaxNameLength = 20;

    /// <summary>Forms and records come under one content type. No form begins like that.</summary>
    const byte FirstOfSocialInfo = 0x18;

    public static void AddTo(GameServer server)
    {
        server.Paths["player/signin"] = request => SignIn(server, request);
        server.Once("player/verifyPhone", request => VerifyPhone(server, request));
        server.Paths["player/signout"] = request => DropLink(request);
        server.LoggingIn += account => account.Player.Verified |= account.Player.EmailAddress != null; // as if he had followed a mail's link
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

    /// <summary>Who has a city already gets the key to it; else this one is his from now on.</summary>
    static Reply Link(GameServer server, Account account, SocialInfo person)
    {
        var linked = server.Accounts.FirstOrDefault(other => other.Data.Links?.Contains(person.Id) == true) ?? FindSampleCity(server, person);
        if (linked == null)
            (account.Data.Links ??= []).Add(person.Id);
        var record = server.Describe((linked ?? account).Id);
        record.PhotoUrl = linked?.Player.Salt ?? "";
        return record;
    }

    /// <summary>The owner of the city that all can visit comes as a player, too.</summary>
    static Account? FindSampleCity(GameServer server, SocialInfo person)
    {
        var city = server.Content.FoundOtherCity("Sahar");
        var name = city.Name; // a new account gets another one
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
