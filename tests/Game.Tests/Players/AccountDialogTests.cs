/*
 * Checks the account dialog from typed text to the server's reply: validation, messages, text
 * fields, and logins that switch cities while events are being sent. Begin starts the game, and
 * Answer opens the dialog in a given state, fills its fields and clicks the accept button. Tests
 * replace or delay handlers of the local server to produce failures or to act while a request is
 * still open. IsPlaying tells when the city with a given name has finished loading.
 */
using static Pellorin.Players.UserPassPopup.States;

namespace Pellorin.Players;

public sealed class AccountDialogTests : SessionTest
{
    static UserPassPopup Dialog => (UserPassPopup)PopupManager.instance!.GetPopup(PopupManager.PopupType.userPass);

    /// <summary>
    /// The result is null when no active part named "Result" exists, which the tests read as
    /// success.
    /// </summary>
    static string? Message => Dialog.SceneObject.Tree()
        .FirstOrDefault(part => part is { Name: "Result", ActiveInHierarchy: true })?.Get<TextLocalization>()!.localizationKey;

    void Begin()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
    }

    void Answer(UserPassPopup.States state, params string[] texts)
    {
        PopupManager.instance!.Add(PopupManager.PopupType.userPass, new Dictionary<string, object> { ["state"] = state.ToString() });
        Pass(0.5);
        // Fields are filled in the order of the object tree. Zip ends with the shorter list, so
        // surplus fields stay as they are.
        foreach (var (input, text) in Dialog.SceneObject.GetAllInChildren<TextInput>().Zip(texts))
            input.Text = text;
        Dialog.acceptButton!.Click();
        Pass(0.5);
    }

    /// <summary>
    /// A status of 200 with a message means the input was rejected on the device. A name of 20
    /// characters passes and one of 21 does not. A phone number with 10 digits is rejected, while
    /// one with 11 passes even with spaces, punctuation or Persian digits. The same status can have
    /// a different message in another state, as 404 shows.
    /// </summary>
    [Theory]
    [InlineData(selectName, 200, "must_enter_name", "")]
    [InlineData(selectName, 200, null, "12345678901234567890")]
    [InlineData(selectName, 200, "name_too_long", "123456789012345678901")]
    [InlineData(selectName, 409, "response_409", "Rovi")]
    [InlineData(insertEmail, 200, "invalid_email", "mina@")]
    [InlineData(insertEmail, 406, "invalid_email", "mina@garden.example")]
    [InlineData(insertPhone, 200, "invalid_phone_number", "0912123456")]
    [InlineData(insertPhone, 409, "insert_phone_failed_409", " ۰۹۱۲ (123)-4567 ")]
    [InlineData(emailOrPhone, 200, "invalid_email_or_phone", "0912123456")]
    [InlineData(emailOrPhone, 404, "email_confirm_failed", "0912 123 4567")]
    [InlineData(recoverPass, 404, "response_404_recoverPassword", "mina@garden.example")]
    [InlineData(userPass, 200, "must_enter_name", "", "secret")]
    [InlineData(userPass, 200, "invalid_password", "Mina", "")]
    [InlineData(userPass, 403, "response_403", "Mina", "secret")]
    [InlineData(restoreKey, 200, "must_enter_code", "")]
    [InlineData(restoreKey, 404, "response_404", "abc")]
    public void Each_invalid_input_or_failed_request_shows_its_own_message(UserPassPopup.States state, int status, string? message,
        params string[] texts)
    {
        Begin();
        var sent = 0;
        // The request paths share one counter, so the test need not know which of them a state
        // uses.
        foreach (var path in (string[])["player/signin", "player/requestCode", "player/forget", "player/load"])
            Server.Paths[path] = _ =>
            {
                sent++;
                return new LocalServer.Reply(status, ThriftCodec.ToBytes(new NetworkResultData()))
                {
                    Cookie = LocalServer.GameServer.MakeCookie(Account),
                };
            };
        Answer(state, texts);
        Assert.Equal(message, Message);
        Assert.True(Dialog.acceptButton!.Interactable);

        // A second click repeats a failed request, but not a successful one.
        Dialog.acceptButton.Click();
        Pass(0.5);
        // An accepted name is sent once. Rejected input is not sent at all, so 21 characters give
        // 0. A refused request goes out with both clicks, so the 409 for "Rovi" gives 2.
        Assert.Equal(message == null ? 1 : status == 200 ? 0 : 2, sent);
    }

    [Fact]
    public void Enter_submits_text_that_was_typed_in_the_same_frame()
    {
        Begin();
        // Each state of the dialog has a text field of its own.
        foreach (var state in (string[])[nameof(emailOrPhone), nameof(insertEmail)])
        {
            PopupManager.instance!.Add(PopupManager.PopupType.userPass, new Dictionary<string, object> { ["state"] = state });
            Pass(0.5);
        }
        // Text and key arrive in one frame, so the dialog must take in the text before it submits.
        // The input is cleared afterwards so that later frames do not repeat it.
        App.Input.Typed = "mina@garden.example";
        App.Input.KeysDown.Add(Key.Enter);
        App.Frame();
        App.Input.Clear();
        Pass(0.5);
        // The address must go to the field of the state opened last, not to the one opened before
        // it.
        Assert.Equal("mina@garden.example", Account.Player.EmailAddress);
    }

    [Fact]
    public void Without_a_server_the_city_takes_its_name_at_once_and_the_tutorial_continues()
    {
        Configure = config => config.connection = AppConfig.Connection.serverLess;
        Begin();
        List<string> finished = [];
        // The handler is added after loading, so only steps that finish from here on are listed.
        TrainingManager.instance!.StepChanged += (_, args) => finished.Add(args.oldStep.key);
        Answer(selectName, "Mina's garden");
        Assert.Equal("Mina's garden", Player.instance!.playerName);
        Assert.Equal(["signup"], finished);
    }

    [Fact]
    public void Phone_fields_drop_letters_and_name_fields_keep_a_name_that_is_too_long()
    {
        Begin();
        // Letters and the comma are dropped, while digits, spaces and phone punctuation stay. Type
        // trims the spaces left at both ends.
        Assert.Equal("+98 (912) ۱۲۳-4567", Type(insertPhone, "call +98 (912) ۱۲۳-4567, or not"));
        // The field cuts 500 characters to 40, which is still above the limit of 20. The player
        // therefore sees a message instead of having the name shortened unnoticed.
        Assert.Equal(40, Type(selectName, new('x', 500)).Length);
        Dialog.acceptButton!.Click();
        Pass(0.5);
        Assert.Equal("name_too_long", Message);

        string Type(UserPassPopup.States state, string text)
        {
            PopupManager.instance!.Add(PopupManager.PopupType.userPass, new Dictionary<string, object> { ["state"] = state.ToString() });
            Pass(0.5);
            App.Input.Typed = text;
            App.Frame();
            App.Input.Clear();
            return Dialog.SceneObject.GetInChildren<TextInput>()!.Text.Trim();
        }
    }

    [Fact]
    public void Special_characters_in_an_email_address_arrive_unchanged()
    {
        Begin();
        // In form data, an unescaped plus would be read as a space and an ampersand as the start
        // of another field. The outer spaces must be removed.
        Answer(insertEmail, " mina+a&b@garden.example ");
        Assert.Equal("mina+a&b@garden.example", Account.Player.EmailAddress);
    }

    /// <summary>Earlier attempts with a wrong password must not disturb the login.</summary>
    [Fact]
    public void A_login_that_succeeds_after_the_dialog_was_closed_loads_the_other_city()
    {
        var other = Server.Register();
        (other.Player.Name, other.Data.Password) = ("Mina", PasswordDigest.Make("secret"));
        Begin();
        Answer(userPass, "Mina", "wrong");
        Answer(userPass, "Mina", "wrong");
        Assert.Equal("response_403", Message);

        PopupManager.instance!.RemoveAll();
        // The handler is kept in a variable because the replacement calls it. Looking it up again
        // by path would make the replacement call itself.
        var load = Server.Paths["player/load"];
        Server.Paths["player/load"] = request => load(request) with { After = TimeSpan.FromSeconds(3) };
        Answer(userPass, "Mina", "secret");
        // Answer lets only about one second pass and the reply takes three, so the dialog closes
        // while the login is still open.
        PopupManager.instance.RemoveAll();
        PassUntil(() => IsPlaying("Mina"));
    }

    /// <summary>The events of a city must not get lost, and the server must not add them to another city.</summary>
    [Fact]
    public void Events_before_and_during_a_login_to_another_city_stay_with_their_own_city()
    {
        var other = Server.Register();
        (other.Player.Name, other.Data.Password) = ("Mina", PasswordDigest.Make("secret"));
        // The player's own city gets a password too, because the test logs back in to it later.
        Account.Data.Password = PasswordDigest.Make("secret");
        Begin();
        var load = Server.Paths["player/load"];
        Server.Paths["player/load"] = request => load(request) with { After = TimeSpan.FromSeconds(3) };
        // This event is only queued, and it must reach the old city although the login follows at
        // once.
        NetworkManager.instance!.AddEvent("OnCollect", []);
        Answer(userPass, "Mina", "secret");
        // The login is still waiting for its delayed reply here, so this event falls between the
        // two cities.
        NetworkManager.instance.AddEvent("OnMove", [], instant: true);
        PassUntil(() => IsPlaying("Mina"));
        Pass(1);
        Assert.Equal("OnCollect", Assert.Single(Account.Events).Type);
        // The second event waits on the device until the player returns to its city.
        Answer(userPass, "Rovi", "secret");
        PassUntil(() => IsPlaying("Rovi"));
        Assert.Equal(["OnCollect", "OnMove"], Account.Events.Select(sent => sent.Type));
        // Neither event may have been credited to the city that was visited in between.
        Assert.Empty(other.Events);
    }

    /// <summary>The player can log in to the city that is already open, close the dialog, and play on until the server responds.</summary>
    [Fact]
    public void Events_during_a_login_to_the_same_city_are_kept()
    {
        Account.Data.Password = PasswordDigest.Make("secret");
        Begin();
        // The city has the same name before and after this login, so only a new GameManager shows
        // that it was loaded again.
        var (load, session) = (Server.Paths["player/load"], GameManager.instance);
        Server.Paths["player/load"] = request => load(request) with { After = TimeSpan.FromSeconds(3) };
        Answer(userPass, "Rovi", "secret");
        PopupManager.instance!.RemoveAll();
        NetworkManager.instance!.AddEvent("OnMove", [], instant: true);
        PassUntil(() => GameManager.instance != session && IsPlaying("Rovi"));
        Pass(1);
        Assert.Equal("OnMove", Assert.Single(Account.Events).Type);
    }

    /// <summary>
    /// The state is tested first, so the player is not read while the controller is missing or
    /// still loading.
    /// </summary>
    static bool IsPlaying(string city) =>
        AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled } && Player.instance!.playerName == city;
}
