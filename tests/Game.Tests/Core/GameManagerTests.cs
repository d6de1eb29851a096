using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Core;

public class GameManagerTests : SessionTest
{
    static PopupManager Popups => PopupManager.instance!;

    void PressBack()
    {
        App.Input.KeysDown.Add(Key.Back);
        App.Frame();
    }

    /// <summary>The back key closes popups, then screens, and then asks whether to leave.</summary>
    [Fact]
    public void TheBackKeyLeadsOutStepByStep()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        Templates.Add("101_Screen", () => new("Screen", Box.Fill()) { new BaseScreen() });
        Navigator.instance!.Push((Navigator.ScreenType)101);
        Popups.Add(PopupManager.PopupType.dailyReward);
        PressBack();
        Pass(0.3);
        Assert.Empty(Popups.openPopups);
        Assert.Equal(1, Navigator.instance.OpenScreensCount);
        PressBack();
        Assert.Equal(0, Navigator.instance.OpenScreensCount);
        PressBack();
        var question = (BaseConfirmPopup)Assert.Single(Popups.openPopups);
        Assert.Equal("exit_desc", question.bundle!["message"]);
        Assert.False(Device.HasQuit);
        question.CallAcceptEvent(null);
        Assert.True(Device.HasQuit);
    }

    [Fact]
    public void AMessageOfTheServerIsShown()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        var message = new InboxMessage { SenderName = "", Url = "", Icon = "", Body = "Welcome" };
        Server.Paths[AppConfig.DEF_FIRE_EVENT] = _ => new NetworkResultData { ServerMessage = message };
        NetworkManager.instance!.AddEvent("OnCollect", [], instant: true);
        Pass(0.5);
        var popup = Assert.Single(Popups.openPopups);
        Assert.Equal(PopupManager.PopupType.serverMessage, popup.type);
        Assert.Equal("Welcome", ((InboxMessage)popup.bundle!["inboxMessage"]).Body);
    }

    /// <summary>What the player did is on its way before the machine sleeps; during the start there is nothing to save yet.</summary>
    [Fact]
    public void PausingSendsWhatWaits()
    {
        StartGame();
        PassUntil(() => Controller.loadingState > loadingUser);
        App.Pause(true);
        App.Pause(false);
        PassUntil(() => Controller.loadingState == loaderKilled);
        NetworkManager.instance!.AddEvent("OnCollect", []);
        Pass(0.5);
        Assert.Empty(Account.Events);
        App.Pause(true);
        Pass(0.5);
        Assert.Equal("OnCollect", Account.Events.Single().Type);
    }
}
