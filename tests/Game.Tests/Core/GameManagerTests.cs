/*
 * Drives a running game from outside, through the back key, a server reply and a pause, and checks
 * the popups, screens and sent actions that result. StartGame and PassUntil bring the session to
 * loaderKilled, its last loading state, before most steps. After that nothing moves unless the
 * test runs frames with Pass or App.Frame, so each check sees a known moment.
 */
using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Core;

public class GameManagerTests : SessionTest
{
    static PopupManager Popups => PopupManager.instance!;

    /// <summary>
    /// Runs one frame right after adding the key, so that the game has read it before the test
    /// continues.
    /// </summary>
    void PressBack()
    {
        App.Input.KeysDown.Add(Key.Back);
        App.Frame();
    }

    [Fact]
    public void Back_key_closes_popups_then_screens_and_then_asks_whether_to_quit()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        Templates.Add("101_Screen", () => new("Screen", Box.Fill()) { new BaseScreen() });
        Navigator.instance!.Push((Navigator.ScreenType)101);
        Popups.Add(PopupManager.PopupType.dailyReward);
        TrainingManager2.instance!.lockMapClick();
        PressBack();
        Assert.Single(Popups.openPopups); // The player must follow the tutorial.
        TrainingManager2.instance.unlockMapClick();
        Pass(1);
        PressBack();
        Pass(0.3);
        Assert.Empty(Popups.openPopups);
        Assert.Equal(1, Navigator.instance.OpenScreensCount);
        PressBack();
        // No time passes between the key and this check, so a screen must be gone within the same
        // frame.
        Assert.Equal(0, Navigator.instance.OpenScreensCount);
        PressBack();
        var question = (BaseConfirmPopup)Assert.Single(Popups.openPopups);
        Assert.Equal("exit_desc", question.bundle!["message"]);
        Assert.False(Device.HasQuit);
        question.CallAcceptEvent(null);
        Assert.True(Device.HasQuit);
    }

    [Fact]
    public void A_message_in_a_server_reply_opens_a_popup()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        var message = new InboxMessage { SenderName = "", Url = "", Icon = "", Body = "Welcome" };
        // Replaces the server's handler for action requests, so the action below serves only to
        // fetch this reply. It is sent with instant set, because a queued action would still be
        // unsent after half a second, as the pause test shows.
        Server.Paths[AppConfig.DEF_FIRE_EVENT] = _ => new NetworkResultData { ServerMessage = message };
        NetworkManager.instance!.AddEvent("OnCollect", [], instant: true);
        Pass(0.5);
        var popup = Assert.Single(Popups.openPopups);
        Assert.Equal(PopupManager.PopupType.serverMessage, popup.type);
        Assert.Equal("Welcome", ((InboxMessage)popup.bundle!["inboxMessage"]).Body);
    }

    /// <summary>
    /// The computer may sleep after a pause, so the actions must be sent before. A pause during the start, when there is nothing to save
    /// yet, must do no harm.
    /// </summary>
    [Fact]
    public void Pausing_the_game_sends_the_queued_actions()
    {
        StartGame();
        PassUntil(() => Controller.loadingState > loadingUser);
        App.Pause(true);
        App.Pause(false);
        PassUntil(() => Controller.loadingState == loaderKilled);
        NetworkManager.instance!.AddEvent("OnCollect", []);
        Pass(0.5);
        // Proves that the action is still queued, so the pause below must be what sends it.
        Assert.Empty(Account.Events);
        App.Pause(true);
        Pass(0.5);
        Assert.Equal("OnCollect", Account.Events.Single().Type);
    }
}
