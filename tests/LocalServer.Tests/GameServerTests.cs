/*
 * Checks the server's rules for accounts, events, inbox, searches, saved files and access, mostly
 * by requests inside the process and at the end over real HTTP. A typical test signs up, which
 * opens the session that events need, then acts, and logs in again to read what the server has
 * kept. Do queues a game event, which reaches the server with the next SendEvents or login
 * request. Time stands still until a test advances the clock, so delays and deadlines can be
 * checked exactly. RestartServer shows what survives on disk.
 */
using System.Collections.Concurrent;
using System.Net;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.LocalServer;

public sealed class GameServerTests : ServerTest
{
    const int Carrot = (int)Resource.Type.carrot;

    [Fact]
    public async Task An_account_saves_settings_and_events_but_ignores_the_amount_of_money_in_them()
    {
        List<long> applied = [];
        Server.EventApplied += action => applied.Add(action.Event.SequenceNumber);
        var player = await Post<LoadData>("player/signup", "udid=device/&");
        // The two batches overlap: 1, 2, 3 and then 2, 3, 4. Events 2 and 3 must be skipped the
        // second time, so the applied numbers are 1 to 4, and neither 70 nor 60 may become the
        // player's money.
        await Post<NetworkResultData>("event/fire", Events(money: 70, 1, 2, 3));
        await Post<NetworkResultData>("event/fire", Events(money: 60, 2, 3, 4));
        await Post<ProfileSettingsData>("player/profile", "key=flag.rate&value=1&");

        var later = await LogIn(player.Salt);

        Assert.Equal([1, 2, 3, 4], applied);
        Assert.Equal((4, player.Money, "1"), (later.LastSequenceNumber, later.Money, later.SettingsData.SettingsData["flag.rate"]));
    }

    [Fact]
    public async Task A_visit_changes_no_money_and_reveals_no_login_key()
    {
        var player = await Post<LoadData>("player/signup", "");
        var visited = await Post<LoadData>("player/visit", "name=Sahar&");
        // Sent after the visit, this batch must not change the player's money, neither to the
        // visited city's amount nor to the 5 it claims.
        await Post<NetworkResultData>("event/fire", Events(money: 5, 1));

        var later = await LogIn(player.Salt);

        Assert.Equal(("Sahar", ""), (visited.Name, visited.Salt));
        Assert.Equal(player.Money, later.Money);
    }

    /// <summary>
    /// Summer time starts at midnight in this time zone, so that day has no midnight. The day on which it ends has 25 hours.
    /// </summary>
    [Theory]
    [InlineData("2026-02-03 21:59", "2026-02-03 22:00")]
    [InlineData("2026-02-03 22:00", "2026-02-04 22:00")]
    [InlineData("2026-04-23 12:00", "2026-04-23 22:00")]
    [InlineData("2026-10-24 21:30", "2026-10-25 22:00")]
    public void A_day_ends_at_midnight_in_the_players_time_zone(string time, string end)
    {
        // The zone is two hours ahead of UTC, and three from 24 April at 0:00 to 25 October at
        // 3:00. So 21:30 UTC on 24 October is 0:30 on the 25th, and that day ends at 22:00 UTC,
        // when standard time applies again. On 23 April the day ends at 22:00 UTC, the moment at
        // which local clocks jump from 0:00 to 1:00.
        Clock.SetLocalTimeZone(TimeZoneInfo.CreateCustomTimeZone("x", new(2, 0, 0), "x", "x", "x", [
            TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(DateTime.MinValue.Date, DateTime.MaxValue.Date, new(1, 0, 0),
                TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1, 0, 0, 0), 4, 24),
                TimeZoneInfo.TransitionTime.CreateFixedDateRule(new(1, 1, 1, 3, 0, 0), 10, 25)),
        ]));

        Assert.Equal(Read(end), DateTimeOffset.FromUnixTimeSeconds(Server.GetEndOfDay((int)Read(time).ToUnixTimeSeconds())));

        // The Z makes the text UTC; without it, Parse would use the time zone of the machine that
        // runs the test.
        static DateTimeOffset Read(string time) => DateTimeOffset.Parse(time + "Z");
    }

    [Theory]
    [InlineData("fa_IR", "دوستان ابر")]
    [InlineData("ar_SA", "Paper Boats")]
    [InlineData("en_US", "Paper Boats")]
    public async Task Tribes_that_are_open_and_use_the_players_language_are_listed_first(string language, string first)
    {
        await Post<LoadData>("player/signup");
        // The language is set on the account itself, since the search request carries none.
        Server.Accounts.Single().Data.Language = language;

        Assert.Equal(first, (await Post<TribeList>("tribe/search", "query=recenttribes&")).Tribes[0].Name);
    }

    /// <summary>
    /// The first two rows type the Arabic forms of yeh and kaf where the stored names have the
    /// Persian ones. The last two type a plain alef and an alef with hamza for an alef with madda.
    /// </summary>
    [Theory]
    [InlineData("شيرين", "شیرین")]
    [InlineData("كاوه", "کاوه")]
    [InlineData("ارش", "آرش")]
    [InlineData("أرش", "آرش")]
    public async Task Persian_names_are_found_with_similar_letters(string typed, string name)
    {
        await Post<LoadData>("player/signup");

        // The letters must be escaped, because the form is plain text with & and = as separators.
        // Single also fails if the loose comparison finds a second player.
        var found = await Post<PlayerRecordList>("relation/search", $"query={Uri.EscapeDataString(typed)}&");
        Assert.Equal(name, found.Players.Single().Name);
    }

    [Fact]
    public async Task Persian_names_are_found_with_a_half_space_instead_of_a_space()
    {
        await Post<LoadData>("player/signup");

        // U+200C is the zero-width non-joiner, which Persian keyboards offer as a half space. The
        // stored name has an ordinary space there.
        var found = await Post<TribeList>("tribe/search", $"query={Uri.EscapeDataString("دوستان\u200Cابر")}&");
        Assert.Equal("دوستان ابر", found.Tribes.Single().Name);
    }

    /// <summary>The player is in a tribe from the start, and finds a friend during the test, so no message may suggest either.</summary>
    [Fact]
    public async Task Inbox_messages_arrive_one_by_one_and_suggest_nothing_already_done()
    {
        await Post<LoadData>("player/signup");
        var account = Server.Accounts.Single();
        Assert.Equal(["inbox_broadcast_gift", "inbox_package", "inbox_welcome"], account.Data.Inbox!.Select(letter => letter.Body));

        Clock.Advance(TimeSpan.FromHours(9));
        Assert.Equal("inbox_rankings", account.Data.Inbox![^1].Body);
        Server.Befriend(account.Id, Server.FindPlayer("Juno")!.Value);
        // Three messages came at the start and one within nine hours, so a count of 5 means that
        // these five days brought a single new one. A suggestion to join a tribe or find a friend
        // would raise the count.
        Clock.Advance(TimeSpan.FromDays(5));
        Assert.Equal((5, "inbox_map_visit"), (account.Data.Inbox.Count, account.Data.Inbox[^1].Body));
    }

    /// <summary>The game itself adds the reminder, with the id 1. Messages with the same id disappear together.</summary>
    [Fact]
    public async Task The_first_message_on_a_new_server_does_not_get_the_id_of_the_reminder()
    {
        await Post<LoadData>("player/signup");
        var account = Server.Accounts.Single();
        // With the counter back at 0, plain counting would give the next message the number 1,
        // which belongs to the reminder.
        Server.World.LastNumber = 0;
        Server.Write(account.Id, MESSAGE_ANNOUNCEMENT, 0, "inbox_welcome", Server.Now);
        Assert.NotEqual(1, account.Data.Inbox![^1].Id);
    }

    [Fact]
    public async Task After_a_month_old_inbox_messages_are_deleted_except_those_with_gifts()
    {
        await Post<LoadData>("player/signup");
        Clock.Advance(TimeSpan.FromDays(29));
        // After 29 days nothing may be missing yet, so the list sent to the game must be as long
        // as the stored inbox. Its ids are kept for the comparison after day 31.
        var letters = (await Post<InboxData>("inbox/list")).MessageList.ConvertAll(letter => letter.Id);
        Assert.Equal(Server.Accounts.Single().Data.Inbox!.Count, letters.Count);

        Clock.Advance(TimeSpan.FromDays(2));
        // Just the four oldest messages are compared, of which the fourth must be gone. Later ones
        // are left out, as they may be less than a month old.
        var left = (await Post<InboxData>("inbox/list")).MessageList;
        // The third message contains an invitation code, so it stays, too.
        Assert.Equal(letters[..3], left.Select(letter => letter.Id).Intersect(letters[..4]));
    }

    [Fact]
    public async Task A_restarted_server_knows_the_players_account_and_session()
    {
        Assert.Equal(HttpStatusCode.Forbidden, (await Send("event/fire", Events(money: 1, 1))).StatusCode); // There is no session yet.
        var player = await Post<LoadData>("player/signup");
        await Post<ProfileSettingsData>("player/profile", "key=flag.rate&value=1&");
        var house = player.Residents[0];
        // The upgrade is still queued here and travels with the login in the next line, so that
        // reply already shows the higher level.
        Do("OnUpgrade", ("buildingId", house.Id), ("gems", 0));
        var before = await LogIn(player.Salt);
        RestartServer();
        // Comparing the replies as JSON covers their whole content, so a field that is not saved
        // or is changed by the restart makes the test fail.
        Assert.Equal(ThriftCodec.ToJson(before), ThriftCodec.ToJson(await LogIn(player.Salt)));
        RestartServer();
        // No login happens between this restart and SendEvents. The move can be accepted only if
        // the session itself was saved; otherwise the server would refuse it as it did at the top
        // of the test.
        Do("OnMove", ("buildingId", house.Id), ("x", 1), ("y", 2));
        await SendEvents();
        var later = await LogIn(player.Salt);

        Assert.Equal((1, 2, house.Level + 1), (later.Residents[0].X, later.Residents[0].Y, later.Residents[0].Level));
        Assert.Equal((player.Id, "1"), (later.Id, later.SettingsData.SettingsData["flag.rate"]));
        // A sign-up after the restarts must get a new id, so the server may not start counting
        // again from the first player.
        Assert.NotEqual(player.Id, (await Post<LoadData>("player/signup")).Id);
    }

    /// <summary>
    /// The player can give away a harvest by a request, while the event of the harvest still waits in the game's next batch.
    /// </summary>
    [Fact]
    public async Task The_cost_of_a_request_is_deducted_after_all_earlier_events()
    {
        var player = await Post<LoadData>("player/signup");
        var carrots = player.Storage[Carrot];
        Do("OnMove", ("buildingId", 1), ("x", 1), ("y", 2));
        Clock.Advance(TimeSpan.FromSeconds(9));
        // The cost is two more than the player's stock, so it cannot be paid in full until the
        // harvest has been counted.
        Server.AddEvent(Server.Accounts.Single(), "OnGive", ("count", $"{carrots + 2}"));
        await SendEvents(); // This event is older than the request.
        Do("OnHarvest");

        RestartServer();
        // The handlers go to the restarted server, before the login that delivers the harvest. The
        // cost must therefore have been saved and still be waiting. If it were deducted before the
        // harvest, carrots would be left over and the stock would not be 0.
        Server.On("OnHarvest", action => action.Account.Fire("OnCollect", "plantProducer", ("product", "carrot")));
        Server.On("OnGive", action =>
            action.Account.Fire("OnSystemSell", "storage", ("product", "carrot"), ("amount", action["count"])));

        Assert.Equal(0, (await LogIn(player.Salt)).Storage[Carrot]);
    }

    /// <summary>
    /// At the start, the server carries out all overdue actions of the simulated players, while one of its timers is due at once.
    /// </summary>
    [Fact]
    public async Task The_server_starts_without_errors_after_months()
    {
        await Post<LoadData>("player/signup");
        // The first server must let go of the folder, because the servers in the loop open the
        // same one.
        Server.Dispose();
        // The servers below run on real time, so their timers can write to the log from other
        // threads while the loop adds its own findings. Any log entry counts as a fault.
        var faults = new ConcurrentQueue<string>();
        void Note(LogEntry entry) => faults.Enqueue(entry.Text);
        Log.Written += Note;
        for (var months = 1; months <= 12; months++)
        {
            // Every round opens the same folder 30 days later than the round before, up to 360
            // days ahead.
            using var later = new GameServer(Content, new ClockAhead(Clock.GetUtcNow().AddDays(30 * months)), Folder);
            later.Enter(() =>
            {
                // An action may be up to a minute late, since this clock keeps running between the
                // start and the check.
                if (later.World.Acts.Exists(act => act.Time < later.Now - 60))
                    faults.Enqueue($"after {months} months some scheduled actions are overdue");
                if (later.World.Acts.Count(act => act.Name is "openRace" or "rewardRace") != 1)
                    faults.Enqueue($"after {months} months there is not exactly one scheduled start or end of a tribe race");
            });
        }
        // The log outlives this test, so a handler left behind would go on collecting entries from
        // other tests.
        Log.Written -= Note;
        Assert.Empty(faults);
    }

    [Theory]
    [InlineData(null)]
    [InlineData(0)]
    [InlineData(100)]
    public async Task A_lost_or_truncated_account_is_replaced_by_its_previous_version(int? left)
    {
        var player = await Post<LoadData>("player/signup");
        // This change makes the server save the account a second time, so that there is a previous
        // version to fall back on.
        await Post<ProfileSettingsData>("player/profile", "key=flag.rate&value=1&");
        foreach (var file in new[] { $"{player.Id}.account", "world" }.Select(name => Path.Combine(Folder, name)))
            if (left is { } length)
                File.WriteAllBytes(file, File.ReadAllBytes(file)[..length]);
            else
                File.Delete(file);

        RestartServer();

        Assert.Equal(player.Id, (await LogIn(player.Salt)).Id);
        // The login proves that the account was recovered. The tribe is checked as well because
        // the world file was damaged too.
        Assert.NotNull(Server.TribeOf((int)player.Id));
    }

    [Fact]
    public async Task An_unreadable_account_is_reported_and_its_files_stay_unchanged()
    {
        var player = await Post<LoadData>("player/signup");
        await Post<ProfileSettingsData>("player/profile", "key=flag.rate&value=1&");
        var file = Path.Combine(Folder, $"{player.Id}.account");
        // The previous version is damaged as well, so the server has nothing to fall back on and
        // must report the file instead of replacing it.
        foreach (var version in new[] { file, PrivateFile.Before(file) })
            File.WriteAllText(version, "damaged");
        var before = Read();

        RestartServer();
        Assert.Equal(file, Server.DamagedFile);
        await Post<LoadData>("player/signup");
        // Closing the server first makes sure that anything it still writes on its way out is part
        // of the comparison.
        Server.Dispose();
        Assert.Equal(before, Read());

        // The paths are compared along with the contents, so a new or missing file is noticed too.
        // They are sorted because GetFiles promises no order.
        List<(string, string)> Read() => [.. Directory.GetFiles(Folder).Order().Select(path => (path, File.ReadAllText(path)))];
    }

    /// <summary>
    /// The server takes the first device id in the accounts as the previous id of this computer. Accounts with another id belong to other
    /// devices, and accounts without an id come from an older version.
    /// </summary>
    [Theory]
    [InlineData("mine", "his", "mine", 3)]
    [InlineData(null, "mine", "mine", 3)]
    [InlineData("mine", "his", null, 3)]
    [InlineData("mine", "mine", "his", 2)]
    [InlineData(null, null, null, 3)]
    public async Task A_player_who_lost_the_settings_gets_the_last_city_of_this_device(string? first, string? second,
        string? third, int last)
    {
        foreach (var device in new[] { first, second, third })
        {
            // The hour between sign-ups makes it clear which city is the last one. The three
            // accounts get the ids 1001 to 1003.
            Clock.Advance(TimeSpan.FromHours(1));
            var id = (await Post<LoadData>("player/signup")).Id;
            Server.Accounts.Single(account => account.Id == id).Data.Device = device;
        }
        // Two changes of the device id in a row must lead to the same city. For "mine", "mine",
        // "his" that is 1002 both times, so the server has to recognise the device again after it
        // has already returned under the id "new".
        foreach (var device in new[] { "new", "newer" })
        {
            RestartServer(device);
            Assert.Equal(1000 + last, (await Post<LoadData>("player/signup", $"udid={device}/&")).Id);
        }
        // A device id that does not belong to this computer gets a fresh account, the fourth, and
        // none of the existing cities.
        Assert.Equal(1004, (await Post<LoadData>("player/signup", "udid=stranger/&")).Id);
    }

    [Fact]
    public async Task A_player_with_a_damaged_login_key_keeps_the_account_and_all_events()
    {
        var player = await Post<LoadData>("player/signup", "udid=device/&");
        Do("OnMove", ("buildingId", player.Residents[0].Id), ("x", 1), ("y", 2));
        // The request is unpacked and packed again to add the device id, the one thing that still
        // links it to the account. The reply must contain the right key, and the queued move must
        // have been applied although the key was wrong.
        var login = ThriftCodec.FromBytes<LoginRequestData>(LogInRequest("damaged"));
        login.DeviceUDID = "device";
        var later = await Post<LoadData>("player/load", ThriftCodec.ToBytes(login));
        Assert.Equal((player.Id, player.Salt, 1, 2), (later.Id, later.Salt, later.Residents[0].X, later.Residents[0].Y));
    }

    [Fact]
    public async Task Files_that_are_deleted_while_the_server_runs_are_written_again()
    {
        var player = await Post<LoadData>("player/signup");
        // From here on the state exists only in the server's memory, so the login below succeeds
        // only if the server creates the folder again and writes everything.
        Directory.Delete(Folder, recursive: true);
        RestartServer();
        Assert.Equal(player.Id, (await LogIn(player.Salt)).Id);
    }

    /// <summary>A game that was killed, or did not receive the reply, sends its sign-up again.</summary>
    [Theory]
    [InlineData("udid=device/&", true)]
    [InlineData("udid=device/damagedKey&", true)]
    [InlineData("udid=other/&", false)]
    [InlineData("", false)]
    public async Task A_device_that_signs_up_again_gets_the_same_account(string form, bool isSame)
    {
        var first = await Post<LoadData>("player/signup", "udid=device/&");
        // The part before the slash identifies the device. "device/damagedKey" therefore gets the
        // first account although the part after it differs, while "other/" and an empty form get
        // new ones.
        Assert.Equal(isSame, (await Post<LoadData>("player/signup", form)).Id == first.Id);
    }

    [Fact]
    public async Task Scripts_that_the_client_has_cached_are_not_sent_again()
    {
        var player = await Post<LoadData>("player/signup", "");
        // Passing back both hashes from the sign-up tells the server what the client has. One
        // script is then null and the other an empty text, which is why the checks differ.
        var later = await LogIn(player.Salt, player.ScriptHash, player.JsScriptHash);

        Assert.NotNull(player.ScriptAST);
        Assert.Null(later.ScriptAST);
        Assert.Empty(later.JsScript!);
    }

    [Theory]
    [InlineData("fa_IR", "fa_IR")]
    [InlineData("sv_SE", "en_US")]
    public async Task Texts_that_the_client_has_cached_are_not_sent_again(string language, string sent)
    {
        // An empty hash means that nothing is cached, so the texts are sent in full. For sv_SE
        // they are the English ones, and the hash sent back in the second request must match
        // those.
        var texts = await Post<LocalizationData>("player/localization", $"lang={language}&hash=&");
        var again = await Post<LocalizationData>("player/localization", $"lang={language}&hash={texts.Hash}&");
        Assert.Equal(Content.Texts[sent].Data, texts.Data);
        Assert.Equal((texts.Hash, null), (again.Hash, again.Data));
    }

    [Fact]
    public async Task A_login_with_an_unknown_key_is_refused()
    {
        // Nobody has signed up, so neither the key nor a device can lead to an account. The answer
        // is NotFound, whereas a missing session gives Forbidden.
        var response = await Send("player/load", LogInRequest("unknown"));
        Assert.Equal(HttpStatusCode.NotFound, response.StatusCode);
    }

    [Fact]
    public async Task A_test_can_make_the_server_reply_late_or_never()
    {
        Server.Paths["event/fire"] = _ => new Reply(503) { After = TimeSpan.FromSeconds(3) };
        Server.Paths["inbox/list"] = _ => Reply.Never;
        // Neither request is awaited yet: the replies depend on the clock, which moves only
        // further down, so waiting here would block the test for good.
        var late = Send("event/fire", []);
        var never = Send("inbox/list", []);

        Clock.Advance(TimeSpan.FromSeconds(2));
        Assert.False(late.IsCompleted);
        // Together with the two seconds before, this reaches the delay of three seconds exactly,
        // and the reply must be there.
        Clock.Advance(TimeSpan.FromSeconds(1));
        Assert.Equal(HttpStatusCode.ServiceUnavailable, (await late).StatusCode);
        Clock.Advance(TimeSpan.FromDays(1));
        Assert.False(never.IsCompleted);
    }

    [Fact]
    public async Task The_server_gives_the_same_replies_over_HTTP()
    {
        using var host = new WebHost(Server);
        using var client = Connect(host.Url);
        // Over HTTP, a lost connection has to reach the client as a failed request and not as a
        // reply with an error code.
        Server.Paths["tribe/search"] = _ => Reply.LostConnection;

        var player = await client.PostAsync("player/signup", new ByteArrayContent([]));
        var time = await client.PostAsync("event/timesync", new ByteArrayContent([]));

        Assert.StartsWith("session=", player.Headers.GetValues("Set-Cookie").Single());
        var answer = ThriftCodec.FromBytes<NetworkResultData>(await time.Content.ReadAsByteArrayAsync());
        // The clock has not been advanced, so the time can be compared exactly.
        Assert.Equal(1_800_000_000, answer.ServerTime);
        await Assert.ThrowsAsync<HttpRequestException>(() => client.PostAsync("tribe/search", new ByteArrayContent([])));
    }

    [Fact]
    public async Task The_HTTP_server_uses_another_port_if_the_given_one_is_unavailable()
    {
        using var first = new WebHost(Server);
        // The first port is in use by the host above, which stays open during the loop. In both
        // cases the new host must answer at the address it reports.
        foreach (var port in (int[])[new Uri(first.Url).Port, 1]) // The system refuses port 1, except to an administrator.
        {
            using var host = new WebHost(Server, port);
            using var client = Connect(host.Url);
            Assert.Equal(HttpStatusCode.OK, (await client.PostAsync("event/timesync", null)).StatusCode);
        }
    }

    [Fact]
    public async Task Games_that_start_at_the_same_time_each_get_their_own_broker()
    {
        var port = Broker.FindPort(0);
        // All eight are given the same port and start on separate tasks, so they compete for it.
        // Checking for a free port and taking it later would let two of them collide.
        var brokers = await Task.WhenAll(Enumerable.Range(0, 8).Select(_ => Task.Run(() => Broker.Open(Server, port, user: ""))));
        Assert.Distinct(brokers.Select(broker => broker.Port));
        Assert.All(brokers, broker => broker.Dispose());
    }

    /// <summary>A clock that starts at a given time and runs by itself, unlike the clock that a test advances.</summary>
    sealed class ClockAhead(DateTimeOffset start) : TimeProvider
    {
        readonly long begin = TimeProvider.System.GetTimestamp();

        /// <summary>
        /// System is the inherited TimeProvider.System. Its timestamps do not follow changes of the
        /// computer's clock, so five seconds after creation this gives the start plus five seconds.
        /// </summary>
        public override DateTimeOffset GetUtcNow() => start + System.GetElapsedTime(begin);
    }

    /// <summary>Other users of this machine, and web pages in the player's browser, can also reach the port.</summary>
    [Fact]
    public async Task The_HTTP_server_refuses_requests_without_the_secret_in_its_address()
    {
        using var host = new WebHost(Server);
        using var client = Connect(host.Url);
        // The leading slash makes the path replace the whole path of the base address, and with it
        // the secret. The other HTTP tests use relative paths, which keep it.
        Assert.Equal(HttpStatusCode.Forbidden, (await client.PostAsync("/player/signup", null)).StatusCode);
        // The refused sign-up must not have created an account either.
        Assert.Empty(Server.Accounts);
    }

    /// <summary>Other users of this machine can see the address that was passed to a browser.</summary>
    [Fact]
    public async Task The_address_for_a_browser_gives_access_only_to_the_payment_pages()
    {
        using var host = new WebHost(Server);
        using var client = Connect(WebHost.ForBrowser(host.Url));
        await host.Game; // The rules contain the address of the server only after this task has completed.
        // This sign-up goes directly to the server, since the browser's address would not permit
        // it.
        var player = await Post<LoadData>("player/signup");
        Assert.Equal(HttpStatusCode.Forbidden, (await client.GetAsync("player/visit?name=Sahar")).StatusCode);
        Assert.Equal(HttpStatusCode.OK, (await client.GetAsync(
            $"shop/startwebpayment?playerId={player.Id}&package=com.orvik.pellorin.gems_6")).StatusCode);
    }

    /// <summary>Creates a client that uses no proxy: a proxy cannot reach a server on this machine.</summary>
    static HttpClient Connect(string url) => new(new SocketsHttpHandler { UseProxy = false }) { BaseAddress = new(url) };

    /// <summary>
    /// Builds the body of an event batch: the first number is the money the game claims to have,
    /// the others are the events' sequence numbers, in the order given.
    /// </summary>
    static byte[] Events(int money, params int[] numbers) => ThriftCodec.ToBytes(new NetworkEventBatch
    {
        Events = [.. numbers.Select(number => new NetworkEvent { Type = "OnSomethingNew", SequenceNumber = number, Parameters = [] })],
        PlayerCurrentState = new() { Money = money, Pearl = 1 },
    });
}
