/*
 * Plays the part of a game client towards the local server and checks how a confirmation code, a
 * password or a restore code opens an existing city. RegisterCity comes first in each test and
 * gives the first account an address and a phone number. RequestCode asks for a code, moves the
 * clock and reads the newest letter, and Recover presents a code in a load request and returns the
 * status. The tests move the clock themselves, so a letter can be read only after they have
 * advanced it.
 */
using System.Net;
using System.Text;

namespace Pellorin.LocalServer;

/// <summary>Tests the codes with which players recover their cities on another device.</summary>
public sealed class ConfirmationCodeTests : ServerTest
{
    const string Phone = "09121234567", Email = "mina@garden.example";

    [Fact]
    public async Task A_code_opens_a_city_once_and_only_for_the_address_that_received_it()
    {
        await RegisterCity();
        Assert.Equal(HttpStatusCode.NotFound, (await Send("player/requestCode", "email=thief@garden.example&"u8.ToArray())).StatusCode);
        var code = await RequestCode();
        // The code went to the e-mail address, so the phone number of the same account must not
        // open the city with it. This refusal must also leave the code usable, because the next
        // line succeeds with it.
        Assert.Equal(HttpStatusCode.NotFound, await Recover(code, phone: Phone));
        Assert.Equal(HttpStatusCode.OK, await Recover(code, Email));
        Assert.Equal(HttpStatusCode.NotFound, await Recover(code, Email));
    }

    [Fact]
    public async Task A_code_is_invalid_after_five_wrong_attempts_or_ten_minutes()
    {
        await RegisterCity();
        var guessed = await RequestCode();
        // While a code is pending, a wrong one is answered with Forbidden. After the fifth, even
        // the right code gets NotFound, as if none had been requested.
        for (var attempt = 0; attempt < 5; attempt++)
            Assert.Equal(HttpStatusCode.Forbidden, await Recover("000000", Email));
        Assert.Equal(HttpStatusCode.NotFound, await Recover(guessed, Email));

        var old = await RequestCode();
        // RequestCode has already moved the clock by five seconds, so the request is ten minutes
        // and five seconds old when the code is tried.
        Clock.Advance(TimeSpan.FromMinutes(10));
        Assert.Equal(HttpStatusCode.NotFound, await Recover(old, Email));
    }

    [Fact]
    public async Task A_code_that_is_on_its_way_when_the_game_is_closed_arrives_after_the_next_start()
    {
        var city = await RegisterCity();
        // RequestCode would wait until the letter has arrived. Here the server must be disposed
        // while the letter is still under way.
        await Send("player/requestCode", Encoding.UTF8.GetBytes($"email={Email}&"));
        Server.Dispose();
        Clock.Advance(TimeSpan.FromMinutes(1));
        RestartServer();
        List<Letter> shown = [];
        Server.Letters.Arrived += shown.Add;
        Clock.Advance(TimeSpan.FromSeconds(20)); // The computer is slow.
        Assert.Empty(shown);
        // The letter is shown after the log-in and not merely after some time: twenty seconds
        // without a log-in have brought nothing.
        await LogIn(city.Salt);
        Clock.Advance(TimeSpan.FromSeconds(5));
        Assert.Equal(HttpStatusCode.OK, await Recover(Assert.Single(shown).Code, Email));
    }

    [Fact]
    public async Task Case_does_not_matter_in_the_address_or_name_of_a_city()
    {
        await RegisterCity();
        // The account is changed directly to spellings with capitals, while the requests below use
        // small letters. The password is stored as a digest, but the log-in sends it as plain
        // text.
        var account = Server.Accounts.Single();
        (account.Player.EmailAddress, account.Player.Name) = ("Mina@Garden.example", "Mina");
        account.Data.Password = PasswordDigest.Make("1a");
        Assert.Equal(HttpStatusCode.OK, await Recover(await RequestCode(), Email));

        var request = LogIn(login => (login.Name, login.Password) = ("mina", "1a"));
        Assert.Equal(HttpStatusCode.OK, (await Send("player/load", request)).StatusCode);
    }

    /// <summary>Otherwise, a code sent to this number could open the wrong city.</summary>
    [Fact]
    public async Task A_phone_number_can_be_registered_for_only_one_city()
    {
        await RegisterCity();
        await Post<LoadData>("player/signup");
        Assert.Equal(HttpStatusCode.Conflict, await Register(Phone));
        Assert.Equal(HttpStatusCode.OK, await Register("09351234567"));

        async Task<HttpStatusCode> Register(string phone) =>
            (await Send("player/signin", Encoding.UTF8.GetBytes($"phone={phone}&"))).StatusCode;
    }

    /// <summary>The e-mail contains the name of the city, a restore code and a new password.</summary>
    [Fact]
    public async Task A_forgotten_city_is_opened_by_the_password_or_the_restore_code_in_the_email()
    {
        var city = await RegisterCity();
        await Post<LoadData>("player/signup");
        await Send("player/forget", Encoding.UTF8.GetBytes($"email={Email}&"));
        Clock.Advance(TimeSpan.FromSeconds(5));
        // The parts of the letter are separated by " / ": sent[1] is the restore code and sent[2]
        // the new password.
        var (name, sent) = (city.Name, Server.Letters.Delivered[^1].Text.Split(" / "));

        // Sending a device identifier with the restore code ties that device to the city. The
        // sign-up below therefore returns the old city instead of a new one.
        var restore = LogIn(login => (login.RestoreCode, login.DeviceUDID) = (sent[1], "laptop"));
        Assert.Equal(city.Id, (await Post<LoadData>("player/load", restore)).Id);
        // The server also recognizes the device after it has lost the key of the city.
        Assert.Equal(city.Id, (await Post<LoadData>("player/signup", "udid=laptop/&")).Id);
        Assert.Equal(city.Id, (await Post<LoadData>("player/load", LogIn(login => (login.Name, login.Password) = (name, sent[2])))).Id);
        byte[][] wrong = [LogIn(login => (login.Name, login.Password) = ("Nobody", sent[2])), LogIn(login => login.RestoreCode = "wrong")];
        foreach (var request in wrong)
            Assert.Equal(HttpStatusCode.NotFound, (await Send("player/load", request)).StatusCode);
    }

    /// <summary>The player has moved a building in a new city without a connection, and then recovers the old city.</summary>
    [Fact]
    public async Task Unsent_events_stay_with_the_devices_city_when_another_city_is_recovered()
    {
        var old = await RegisterCity();
        var young = await Post<LoadData>("player/signup");
        Server.Accounts[1].Player.EmailAddress = Email; // The code must not open the city that the player is leaving.
        Do("OnMove", ("buildingId", young.Residents[0].Id), ("x", 1), ("y", 2));
        var login = ThriftCodec.FromBytes<LoginRequestData>(LogInRequest(young.Salt));
        (login.Email, login.ConfirmationCode) = (Email, await RequestCode());

        var recovered = await Post<LoadData>("player/load", ThriftCodec.ToBytes(login));

        Assert.Equal((old.Id, old.Residents[0].X, old.Residents[0].Y),
            (recovered.Id, recovered.Residents[0].X, recovered.Residents[0].Y));
        var moved = Server.Accounts[1].Player.Residents[0];
        Assert.Equal((1, 2), (moved.X, moved.Y));
    }

    /// <summary>Creates a city that can be recovered by e-mail or phone.</summary>
    async Task<LoadData> RegisterCity()
    {
        var city = await Post<LoadData>("player/signup");
        // Single throws if another account exists, so a test has to call this method before it
        // signs up a second city.
        var player = Server.Accounts.Single().Player;
        (player.EmailAddress, player.PhoneNumber, player.PhoneVerified) = (Email, Phone, true);
        return city;
    }

    /// <summary>Requests a code by e-mail, and returns it when it has arrived.</summary>
    async Task<string> RequestCode()
    {
        await Send("player/requestCode", Encoding.UTF8.GetBytes($"email={Email}&"));
        Clock.Advance(TimeSpan.FromSeconds(5));
        return Server.Letters.Delivered[^1].Code;
    }

    async Task<HttpStatusCode> Recover(string code, string? email = null, string? phone = null)
    {
        var request = LogIn(login => (login.ConfirmationCode, login.Email, login.Phone) = (code, email, phone));
        return (await Send("player/load", request)).StatusCode;
    }

    /// <summary>Returns a log-in request from a device that knows no city.</summary>
    byte[] LogIn(Action<LoginRequestData> complete)
    {
        // Decoding a complete request and changing it keeps the fields that the caller does not
        // set.
        var login = ThriftCodec.FromBytes<LoginRequestData>(LogInRequest(salt: ""));
        complete(login);
        return ThriftCodec.ToBytes(login);
    }
}
