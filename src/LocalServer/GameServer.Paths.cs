using System.Security.Cryptography;
using Pellorin.Protocol;

namespace Pellorin.LocalServer;

// What the server answers. What nobody has done anything with yet is empty.
public partial class GameServer
{
    const string SessionCookie = "session=";

    Dictionary<string, Func<GameRequest, Reply>> MakePaths() => new()
    {
        ["player/load"] = LogIn,
        ["player/signup"] = _ => SignUp(),
        ["player/visit"] = Visit,
        ["event/timesync"] = _ => new NetworkResultData { ServerTime = Now },
        ["event/fire"] = TakeEvents,
        ["player/localization"] = SendTexts,
        ["player/profile"] = KeepSetting,

        ["coop/current"] = _ => new CoopData(),
        ["donation/getMyTribeActiveDonationRequests"] = _ => new DonationRequestList { DonationRequests = [] },
        ["inbox/list"] = _ => new InboxData { MessageList = [] },
        ["player/leaderboard"] = _ => new RankingData { TopPlayers = [], NearPlayers = [] },
        ["player/mylikes"] = _ => new PlayerRecordList { Players = [] },
        ["relation/getAllFriends"] = _ => new FriendListData { InvitedPlayers = [], FriendPlayers = [] },
        ["relation/search"] = _ => new PlayerRecordList { Players = [] },
        ["tribe/getmytribe"] = _ => Reply.NotFound, // the player has none
        ["tribe/search"] = _ => new TribeList { Tribes = [] },
    };

    int Now => (int)_clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>The salt is the account's one credential. For an unknown one the client signs up.</summary>
    Reply LogIn(GameRequest request)
    {
        var login = request.Read<LoginRequestData>();
        if (_accounts.Find(account => account.Player.Salt == login.Salt) is not { } account)
            return Reply.NotFound with { Cookie = MakeCookie(null) };
        account.IsVisiting = false;
        account.Take(login.RecoveryBatch ?? new() { Events = [] });
        return Send(account.Player, account, login.CachedScriptHash, login.CachedJsScriptHash);
    }

    Reply SignUp()
    {
        var account = Register();
        return Send(account.Player, account);
    }

    /// <summary>Makes an account for a new player, who logs in with its salt.</summary>
    public Account Register()
    {
        var player = Content.FoundCity();
        (player.Id, player.Salt) = (_accounts.Count + 1, MakeSecret());
        var account = new Account(player, MakeSecret());
        _accounts.Add(account);
        return account;
    }

    Reply Visit(GameRequest request)
    {
        if (request.Account is { } visitor)
            visitor.IsVisiting = true;
        var host = _accounts.Find(account => account.Player.Name == request["name"])?.Player ?? Content.FoundOtherCity();
        return Send(host, request.Account);
    }

    Reply Send(LoadData player, Account? account, string? cachedRules = null, string? cachedProgram = null)
    {
        var data = ThriftCodec.FromBytes<LoadData>(ThriftCodec.ToBytes(player));
        if (player != account?.Player)
            data.Salt = "";
        data.ServerTime = Now;
        data.SettingsData.Count = data.SettingsData.SettingsData.Count;
        Content.AddScripts(data, cachedRules, cachedProgram);
        return new Reply(data) { Cookie = MakeCookie(account) };
    }

    /// <summary>Every way into a city renews the session: without its cookie the client takes the load for a failure.</summary>
    static string MakeCookie(Account? account) => $"{SessionCookie}{account?.Session ?? MakeSecret()}; Path=/";

    /// <summary>An answer without a body would count as an error.</summary>
    static Reply TakeEvents(GameRequest request)
    {
        request.Account?.Take(request.Read<NetworkEventBatch>());
        return new NetworkResultData { Rank = request.Account?.Player.Rank ?? 0 };
    }

    /// <summary>Only their name if the client has them.</summary>
    Reply SendTexts(GameRequest request)
    {
        var texts = Content.Texts.GetValueOrDefault(request["lang"]) ?? Content.Texts["en_US"];
        return texts.Hash == request["hash"] ? new LocalizationData { Hash = texts.Hash } : texts;
    }

    static Reply KeepSetting(GameRequest request)
    {
        var settings = request.Account?.Player.SettingsData.SettingsData ?? [];
        settings[request["key"]] = request["value"];
        return new ProfileSettingsData { Data = settings };
    }

    static string MakeSecret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
}
