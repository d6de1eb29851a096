/*
 * Opens the common popups in a running session and checks their texts, their buttons and the
 * answers they report. Play has to run first, because it starts the session to which the manager
 * belongs. Texts reads the localization keys of a popup instead of translated words, and Press
 * sends a touch to the middle of the label with a given key. Since a touch needs the final
 * position on the screen, the tests let time pass after opening a popup before they press. Several
 * tests keep the popup from its first opening and read it after a second one, which works because
 * the object is reused.
 */
using System.Numerics;
using static Pellorin.Ui.PopupManager.PopupType;

namespace Pellorin.Ui;

/// <summary>Tests the common popups through their visible texts and buttons.</summary>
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

    /// <summary>
    /// The text must occur exactly once in the popup, otherwise Single throws. The touch goes
    /// through the input of the game, so the button has to be reachable for a player too.
    /// </summary>
    static void Press(BasePopup popup, string text)
    {
        var button = popup.SceneObject.GetAllInChildren<TextLocalization>().Single(label => label.localizationKey == text);
        Press(button.SceneObject.Box.WorldRectangle.Middle);
    }

    static void Press(Vector2 place)
    {
        // The beginning and the end of the touch each need their own frame, or the game would get
        // both at once.
        foreach (var phase in (TouchPhase[])[TouchPhase.Began, TouchPhase.Ended])
        {
            App.Input.Touches.Add(new(0, phase, place, default));
            App.Frame();
        }
    }

    [Fact]
    public void Hiding_the_close_button_of_a_message_does_not_affect_the_next_one()
    {
        Play();
        for (var i = 0; i < 2; i++)
        {
            var cross = Manager.AddNotice("", "time_violation_message", "ok_button").cancelButton!.SceneObject;
            // In the second round this fails if the cross that was hidden in the first round stays
            // hidden.
            Assert.True(cross.Active);
            cross.Active = false;
        }
    }

    [Theory]
    [InlineData(rateUsConfirm)]
    [InlineData(invitationMentor)]
    public void The_close_button_appears_late_each_time_the_popup_opens(PopupManager.PopupType type)
    {
        Play();
        for (var i = 0; i < 2; i++)
        {
            var popup = Manager.Add(type);
            // The button is still inactive at this time, so a search among active objects only
            // would not find it.
            var cross = popup.SceneObject.GetInChildren<FadeInButton>(includeInactive: true)!.SceneObject;
            Pass(1);
            Assert.False(cross.Active);
            Pass(4);
            Assert.True(cross.Active);
            popup.Close();
            // The closing gets time to end. In the second round the cross must again be hidden
            // after 1 second and visible after 5, so the delay has to start anew.
            Pass(1);
        }
    }

    [Fact]
    public void A_reopened_question_keeps_the_texts_that_are_not_set_again()
    {
        Play();
        var popup = Manager.Add(simpleConfirm, new Dictionary<string, object> { ["title"] = "a", ["message"] = "b" });
        Manager.Add(simpleConfirm, new Dictionary<string, object> { ["message"] = "c" });
        // The title "a" comes from the first opening and the message "c" from the second. Sorting
        // makes the order of the labels irrelevant.
        Assert.Equal(["a", "c", "no_button", "yes_button"], Texts(popup).Order());
    }

    [Theory]
    [InlineData("second", "second 1")]
    [InlineData(null, "cancelled")]
    public void A_popup_with_a_list_reports_the_chosen_answer(string? pressed, string expected)
    {
        Play();
        // Answers are appended, so a second report or a cancellation after an answer would change
        // the result. The index counts from zero: "second" gives "second 1".
        var heard = "";
        var popup = (BaseConfirmPopup)Manager.Add(confirmList, new Dictionary<string, object>
        {
            ["title"] = "title", ["message"] = "message", ["messageArgs"] = "tribe", ["buttons"] = new List<string> { "first", "second" },
        });
        popup.OnAccept += (_, args) => heard += $"{args.payload!["selectedItem"]} {args.payload["selectedIndex"]}";
        popup.OnCancel += (_, _) => heard += "cancelled";
        Pass(0.5);
        Assert.Equal(["tribe"], popup.SceneObject.GetAllInChildren<TextLocalization>()
            .Single(text => text.localizationKey == "message").arguments);
        // Without a pressed button the popup is removed from outside, which has to count as a
        // cancellation.
        if (pressed == null)
            Manager.RemoveLast();
        else
            Press(popup, pressed);
        Pass(0.5);
        Assert.Equal((expected, false), (heard, popup.SceneObject.Active));
    }

    /// <summary>
    /// Both messages use the same popup object. The end of the first message must not hide the second one or disable its button.
    /// </summary>
    [Fact]
    public void A_message_can_open_the_next_one_when_it_closes()
    {
        Play();
        var (messages, answers) = (1, 0);
        var popup = Manager.AddNotice("", "first", "ok_button");
        popup.OnClosed += (_, _) =>
        {
            // The comparison uses the value before the increment, so it holds only at the first
            // closing (1). At the second closing the value is 2 and no third message opens.
            if (messages++ == 1)
                Manager.AddNotice("", "second", "retry_button").OnAccept += (_, _) => answers++;
        };
        Pass(0.5);
        Press(popup, "ok_button");
        Pass(1);
        Assert.Contains("second", Texts(popup));
        Press(popup, "retry_button");
        Pass(0.5);
        Assert.Equal((1, false), (answers, popup.SceneObject.Active));
    }

    /// <summary>
    /// The popup opens while the player is typing. The typed text must stay and must not be submitted, and the player can paste the code at
    /// once.
    /// </summary>
    [Fact]
    public void A_code_from_a_popup_can_be_pasted_into_the_dialog_below_it()
    {
        Play();
        var dialog = Manager.Add(userPass, new Dictionary<string, object> { ["state"] = nameof(UserPassPopup.States.insertEmail) });
        Pass(0.5);
        Write("mi");
        GUIUtils.OfferToCopyText("na", "letter_message", "phone", "code: na");
        Pass(0.5);
        // The text "mi" is no valid address, so the error would appear if Enter reached the dialog
        // below. The same key does cause it later, when the popup is closed.
        App.Input.KeysDown.Add(Key.Enter);
        App.Frame();
        Assert.DoesNotContain("invalid_email", Texts(dialog));

        Press(Manager.openPopups[^1], "copy_link_button");
        Pass(0.5);
        // The clipboard holds just "na" and not "code: na", so "mi" becomes "mina".
        Write(App.Platform.Device.Clipboard);
        Assert.Equal("mina", dialog.SceneObject.GetAllInChildren<TextInput>().Single().Text);
        App.Input.KeysDown.Add(Key.Enter);
        App.Frame();
        Assert.Contains("invalid_email", Texts(dialog));
        App.Frame();
        Write("@");
        // A press elsewhere in the dialog must not take the focus from the field: the next letter
        // still follows the "@".
        Press(dialog.content!.Box.WorldRectangle.Middle + new Vector2(0, 60));
        Write("a");
        Assert.Equal("mina@a", dialog.SceneObject.GetAllInChildren<TextInput>().Single().Text);

        static void Write(string text)
        {
            // Typed text is read during a frame, so each call runs one.
            App.Input.Typed = text;
            App.Frame();
        }
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(700, 1000)]
    public void A_popup_with_a_long_text_stays_inside_the_window_and_scrolls(int width, int height)
    {
        Play();
        ((NoGraphics)App.Platform.Graphics).ScreenSize = (width, height);
        var text = string.Join(' ', Enumerable.Repeat("word", 1000));
        var question = Manager.Add(simpleConfirm, new Dictionary<string, object> { ["title"] = "a", ["message"] = text });
        var list = Manager.Add(confirmList, new Dictionary<string, object>
        {
            ["title"] = "a", ["message"] = text, ["buttons"] = Enumerable.Range(0, 20).Select(i => $"answer {i}").ToList(),
        });
        Pass(0.5);
        foreach (var popup in (BasePopup[])[question, list])
        {
            var sheet = popup.content!.Box.WorldRectangle;
            Assert.True(sheet.Left >= 0 && sheet.Right <= width && sheet.Bottom >= 0 && sheet.Top <= height, $"{sheet}");
            // The minimum height makes sure that the 20 answers do not squeeze the message until
            // it is unreadable.
            foreach (var scroll in popup.SceneObject.GetAllInChildren<ScrollView>())
                Assert.Equal((1, true), (scroll.VerticalPosition, scroll.Box.Height > 100));
            foreach (var button in popup.SceneObject.GetAllInChildren<Button>().Where(button => button.SceneObject.Name == "Button"))
                Assert.InRange(button.Box.WorldRectangle.Bottom, sheet.Bottom, height);
        }
    }

    [Fact]
    public void The_button_of_the_reload_popup_starts_a_new_session()
    {
        Play();
        // The static instance changes with the new session, so the old controller is kept to see
        // that it is destroyed.
        var old = Controller;
        GameManager.instance!.HandleServerErrorCode(0, Protocol.NetworkResult.NetworkResultStatus.NetworkError);
        Pass(0.5);
        Press(Manager.openPopups.Single(), "retry_button");
        // Between the two sessions there may be no controller. The pattern is then false instead
        // of failing.
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Assert.Empty(Manager.openPopups);
    }

    [Fact]
    public void An_information_popup_shows_its_texts_and_can_be_closed()
    {
        Play();
        var popup = Manager.Add(info, "coop");
        Pass(0.5);
        // The popup builds its keys from the given name: "coop" leads to "coop_info_popup_title"
        // and "coop_info_popup_message".
        Assert.Equal(["coop_info_popup_message", "coop_info_popup_title", "ok_button"], Texts(popup).Order());
        Press(popup, "ok_button");
        Pass(0.5);
        Assert.Empty(Manager.openPopups);
    }
}
