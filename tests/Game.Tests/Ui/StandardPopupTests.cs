using Pellorin.Core;
using Pellorin.Engine;
using static Pellorin.Ui.PopupManager.PopupType;

namespace Pellorin.Ui;

/// <summary>The popups as players see and press them.</summary>
public class StandardPopupTests : SessionTest
{
    static PopupManager Manager => PopupManager.instance!;

    void Play()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
    }

    static string[] Texts(BasePopup popup) =>
        [.. popup.SceneObject.GetAllInChildren<TextLocalization>().Select(text => text.localizationKey).Where(key => key != "")];

    void Press(BasePopup popup, string text)
    {
        var button = popup.SceneObject.GetAllInChildren<TextLocalization>().Single(label => label.localizationKey == text);
        var area = button.SceneObject.Box.WorldRectangle;
        var place = new System.Numerics.Vector2((area.Left + area.Right) / 2, (area.Bottom + area.Top) / 2);
        foreach (var phase in (TouchPhase[])[TouchPhase.Began, TouchPhase.Ended])
        {
            App.Input.Touches.Add(new(0, phase, place, default));
            App.Frame();
        }
    }

    /// <summary>What an opening leaves out stays from the one before.</summary>
    [Fact]
    public void AQuestionKeepsWhatIsNotSet()
    {
        Play();
        var popup = Manager.Add(simpleConfirm, new Dictionary<string, object> { ["title"] = "a", ["message"] = "b" });
        Manager.Add(simpleConfirm, new Dictionary<string, object> { ["message"] = "c" });
        Assert.Equal(["a", "c", "no_button", "yes_button"], Texts(popup).Order());
    }

    [Theory]
    [InlineData("second", "second 1")]
    [InlineData(null, "cancelled")]
    public void AListTellsWhichAnswerWasChosen(string? pressed, string expected)
    {
        Play();
        var heard = "";
        var popup = (BaseConfirmPopup)Manager.Add(confirmList, new Dictionary<string, object>
        {
            ["title"] = "title", ["message"] = "message", ["messageArgs"] = "tribe", ["buttons"] = new List<string> { "first", "second" },
        });
        popup.OnAccept += (_, args) => heard += $"{args.payload!["selectedItem"]} {args.payload["selectedIndex"]}";
        popup.OnCancel += (_, _) => heard += "cancelled";
        Pass(0.5);
        if (pressed == null)
            Manager.RemoveLast();
        else
            Press(popup, pressed);
        Pass(0.5);
        Assert.Equal((expected, false), (heard, popup.SceneObject.Active));
    }

    /// <summary>A line that fails leads to the reload popup, and its button into a new session.</summary>
    [Fact]
    public void TheReloadPopupIsPressed()
    {
        Play();
        var old = Controller;
        GameManager.instance!.HandleServerErrorCode(0, Protocol.NetworkResult.NetworkResultStatus.NetworkError);
        Pass(0.5);
        Press(Manager.openPopups.Single(), "retry_button");
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Assert.Empty(Manager.openPopups);
    }

    [Fact]
    public void AnExplanationIsReadAndClosed()
    {
        Play();
        var popup = Manager.Add(info, "coop");
        Pass(0.5);
        Assert.Equal(["coop_info_popup_message", "coop_info_popup_title", "ok_button"], Texts(popup).Order());
        Press(popup, "ok_button");
        Pass(0.5);
        Assert.Empty(Manager.openPopups);
    }
}
