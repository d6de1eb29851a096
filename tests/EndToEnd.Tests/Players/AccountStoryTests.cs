namespace Pellorin.EndToEnd;

/// <summary>Tests how players name their city, lose it together with the data of their device, and recover it.</summary>
public sealed class AccountStoryTests : GameplayTest
{
    const string Phone = "09121234567", Email = "mina+city@garden.example";

    static UserPassPopup Dialog => (UserPassPopup)PopupManager.instance!.GetPopup(PopupManager.PopupType.userPass);

    static bool IsOpen => PopupManager.instance!.openPopups.Exists(popup => popup is UserPassPopup { SceneObject.Active: true });

    /// <summary>Returns the digits as a Persian keyboard types them.</summary>
    static string InPersian(string digits) => string.Concat(digits.Select(digit => (char)(digit - '0' + '۰')));

    string LastCode => Server.Letters.Delivered[^1].Code;

    /// <param name="address">The e-mail address or phone number to which the server sends the code.</param>
    [Theory, InlineData(Email), InlineData(Phone)]
    public void A_lost_city_can_be_recovered_with_a_code_sent_by_email_or_phone(string address)
    {
        ExpectedErrors = "UserManager: Failure: (selectName|confirmationCode)";
        var name = Content.People.All[0].Name;
        PopupManager.instance!.Add(PopupManager.PopupType.userPass,
            new Dictionary<string, object> { ["state"] = nameof(UserPassPopup.States.selectName) });
        Write(name);
        Pass(1);
        Assert.True(IsOpen); // The name is taken, so the popup stays open.
        Choose(name + " 2");
        Pass(1);
        Accept();
        Assert.Equal((false, name + " 2"), (IsOpen, Player.playerName));
        Assert.Contains(name, Shown<PlayerNameIndicator>());

        Click("settings");
        Click("settings_button_phone_registry");
        Write(" " + InPersian(Phone) + " ");
        Pass(6);
        Write("000000");
        Assert.True(IsOpen);
        Write(InPersian(LastCode));
        Pass(1);
        Assert.Equal((false, Phone), (IsOpen, UserManager.instance!.registeredPhone));

        Click("settings_button_email_registery");
        Write(Email);
        Pass(1);
        PopupManager.instance!.RemoveAll();
        var money = Account.Money += 77;
        StartServer();
        StartGame();
        Assert.Equal((true, Email, money), (Player.loadedData.Verified, Player.loadedData.EmailAddress, Player.money));

        LoseDeviceData();
        Localization.instance!.locale = Localization.Locales.en_US;
        Click("settings");
        Click("settings_recovery");
        Write(address);
        Pass(6);
        Write("000000");
        Assert.Equal("player-1002", Player.playerName);
        var first = LastCode;
        Pass(60, frame: 1);
        Click("resend_code_button");
        Pass(6);
        Assert.NotEqual(first, LastCode);
        Write(LastCode);
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled } && Player.id == 1001);
        Assert.Equal((name + " 2", money, Localization.Locales.en_US), (Player.playerName, Player.money, Localization.instance!.locale));
    }

    [Fact]
    public void A_player_who_has_forgotten_the_password_gets_a_new_one_by_email()
    {
        Account.EmailAddress = Email;
        var name = Player.playerName;
        LoseDeviceData();
        Click("settings");
        Click("settings_recovery");
        Click("use_password_button");
        Click("password_recovery_button");
        Write(Email);
        Pass(6);
        Click("back_button");
        var inputs = Dialog.SceneObject.GetAllInChildren<TextInput>().ToList();
        (inputs[0].Text, inputs[1].Text) = (name, LastCode);
        Accept();
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled } && Player.id == 1001);
    }

    /// <summary>Events that the game cannot send because of a lost connection belong to the city in which they happened.</summary>
    [Fact]
    public void Unsent_events_stay_with_their_city_when_the_player_switches_cities()
    {
        var salt = UserManager.instance!.GetSalt();
        Do("OnFirst");
        var other = Server.Register();
        IsOnline = false;
        Do("OnFirstAlone");

        Switch(other.Player.Salt, lastAction: "OnFirstLate");
        Do("OnSecond");
        IsOnline = false;
        Do("OnSecondAlone");
        Switch(salt, lastAction: "OnSecondLate");
        Assert.Equal(["OnFirst", "OnFirstAlone", "OnFirstLate"], Names(Server.Accounts[0]));
        Switch(other.Player.Salt, lastAction: "OnFirstAgain");
        Assert.Equal(["OnSecond", "OnSecondAlone", "OnSecondLate"], Names(other));
    }

    static string[] Names(Account account) =>
        [.. account.Events.Select(action => action.Type).Where(name => name.Contains("First") || name.Contains("Second"))];

    void Do(string name)
    {
        NetworkManager.instance!.AddEvent(name, [], instant: IsOnline);
        Pass(1);
    }

    /// <summary>
    /// Switches to another city, as the popup for choosing between two cities does. The connection returns before the next session starts.
    /// </summary>
    void Switch(string salt, string lastAction)
    {
        UserManager.instance!.SetSalt(salt);
        Do(lastAction);
        IsOnline = true;
        GameManager.instance!.Reload(newSession: false);
        PassUntil(() => UserManager.instance?.loadedData.Salt == salt
            && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Pass(2);
    }

    /// <summary>Deletes the game's data on this device and restarts the game, which then begins with a new city.</summary>
    void LoseDeviceData()
    {
        foreach (var version in Directory.GetFiles(App.Platform.DataFolder, "preferences.json*"))
            File.Delete(version);
        StartGame();
        Assert.Equal("player-1002", Player.playerName);
    }

    /// <summary>Types a text into the only visible input field and confirms it.</summary>
    void Write(string text)
    {
        Pass(0.5);
        Assert.Single(Dialog.SceneObject.GetAllInChildren<TextInput>()).Text = text;
        Accept();
    }

    void Accept()
    {
        Dialog.acceptButton!.Click();
        Pass(1);
    }

    static void Choose(string text)
    {
        var item = Dialog.SceneObject.GetAllInChildren<SuggestionItemRenderer>().First();
        item.owner!.ItemClicked(item.owner.data!.IndexOf(text), dispatchChangeEvent: true);
    }
}
