/*
 * Checks signing in with a platform account and the choice between two cities that follows when
 * that account is already linked to another one. Begin sets the limit, starts the game, installs a
 * fake platform with the given user and collects the results of authentication. SignIn then runs
 * one attempt, and the tests compare the collected results with the popup on screen.
 */
using Pellorin.LocalServer;
using Pellorin.Scripting.Authoring;
using static Pellorin.Core.Events.SocialEventArgs.ResultType;

namespace Pellorin.PlatformServices;

public sealed class SocialManagerTests : SessionTest
{
    readonly List<Events.SocialEventArgs> outcomes = [];

    static SocialAccountLoginPopup? Choice => PopupManager.instance!.openPopups.OfType<SocialAccountLoginPopup>().FirstOrDefault();

    void Begin(SocialUser? user, int? limit = 2)
    {
        // The rule is set before the game starts. A null limit leaves the constant without a
        // number.
        Rules.Constant("MAX_ACCOUNT_SWITCH_CONFIRMATION_COUNT", limit?.ToString() ?? "");
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
        SocialManager.Platform = new FakePlatform(user);
        SocialManager.AuthenticationFinished += (_, args) => outcomes.Add(args);
    }

    /// <summary>
    /// Two seconds pass so that the reply can arrive before the test looks at the result.
    /// </summary>
    void SignIn(bool asked)
    {
        SocialManager.instance!.Authenticate(saveUser: true, forceConfirm: asked);
        Pass(2);
    }

    /// <summary>
    /// The linked value also decides whether the platform has a user: null means none, so
    /// authentication itself fails. "own" stands for the salt of the current player, which the
    /// reply carries in PhotoUrl and which marks the account as a duplicate.
    /// </summary>
    [Theory]
    [InlineData(null, 200, authenticationFailed)]
    [InlineData("", 200, userNotFound)]
    [InlineData("own", 200, duplicatedAccount)]
    [InlineData("", 409, sendDataFailed)]
    public void Each_reply_to_a_sign_in_has_its_own_result(string? linked, int status, Events.SocialEventArgs.ResultType outcome)
    {
        Server.Paths["player/signin"] = _ => status == 200
            ? (Reply)new PlayerRecord(1, "") { PhotoUrl = linked == "own" ? Account.Player.Salt : linked }
            : new(status);
        Begin(linked == null ? null : new("1", "Mina"));
        SignIn(asked: false);
        Assert.Equal(outcome, Assert.Single(outcomes).resultType);
        // Of these results, only userNotFound leaves the player connected.
        Assert.Equal(outcome == userNotFound, SocialManager.instance!.connected);
    }

    /// <summary>
    /// The player closes the popup without a choice until the game no longer opens it. When the player signs in by hand, it opens again.
    /// </summary>
    [Fact]
    public void The_choice_between_two_accounts_is_offered_a_limited_number_of_times()
    {
        // The second city is linked with ID 1, the ID of the platform user, so signing in finds
        // it.
        Server.Register().Data.Links = ["1"];
        Begin(new("1", "Mina"));
        // With a limit of 2, the third attempt opens no popup but still reports the choice as
        // cancelled.
        foreach (var isOffered in (bool[])[true, true, false])
        {
            SignIn(asked: false);
            Assert.Equal(isOffered, Choice != null);
            Choice?.Close();
            Pass(1);
        }
        Assert.Equal([loadExistUserCanceled, loadExistUserCanceled, loadExistUserCanceled], outcomes.Select(args => args.resultType));

        // A forced confirmation opens the popup although the limit is used up.
        SignIn(asked: true);
        Choice!.CurrentUserSelected();
        Pass(1);
        Assert.Equal(loadExistButCurrentUserSelectedAgain, outcomes[^1].resultType);
    }

    [Fact]
    public void The_player_can_open_the_city_that_is_linked_with_the_platform_account()
    {
        var other = Server.Register();
        var link = ThriftCodec.ToBytes(new SocialInfo { Type = "google", Id = "1", Name = "Mina" });
        // The sign-in handler is called directly for the other account, so the server makes the
        // link itself before the player signs in.
        Server.Paths["player/signin"](new(new("http://server/player/signin"), link, other));
        Begin(new("1", "Mina"), limit: null);
        var dialog = PopupManager.instance!.Add(PopupManager.PopupType.userPass, new Dictionary<string, object> { ["state"] = "emailOrPhone" });
        Pass(1);
        // The text is found by its key, and the click goes to the button that contains it.
        dialog.SceneObject.GetAllInChildren<TextLocalization>().Single(text => text.localizationKey == "use_game_center_button")
            .SceneObject.GetInParents<Button>()!.Click();
        Pass(2);
        Choice!.CloudUserSelected();
        // Accepting the other city loads the game anew. The pattern is simply false while there is
        // no controller, and the ID shows that the right city was loaded.
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled }
            && UserManager.instance!.loadedData.Id == other.Id);
        Assert.Equal(loadExistUserAccepted, Assert.Single(outcomes).resultType);
    }

    [Fact]
    public void Without_a_configured_limit_the_account_choice_does_not_open_automatically()
    {
        Server.Register().Data.Links = ["1"];
        Begin(new("1", "Mina"), limit: null);
        SignIn(asked: false);
        Assert.Equal((null, loadExistUserCanceled), (Choice, Assert.Single(outcomes).resultType));
    }

    sealed class FakePlatform(SocialUser? user) : ISocialPlatform
    {
        public SocialUser? LocalUser { get; private set; }

        /// <summary>
        /// The user becomes the local user only here, and a null user makes the sign-in fail.
        /// </summary>
        public Task<bool> Authenticate(bool mayAsk) => Task.FromResult((LocalUser = user) != null);

        public void SignOut() => LocalUser = null;

        public void ReportAchievement(string id, float percent)
        {
        }
    }
}
