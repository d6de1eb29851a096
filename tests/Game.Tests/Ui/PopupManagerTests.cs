/*
 * Checks the life of popups in PopupManager: opening, answering, closing and reopening. The
 * constructor registers templates by the name of the popup type plus _Popup and adds the manager
 * to a canvas. Popups, manager events and the handlers from Open write into the shared list story,
 * so the tests can compare the order of events. Animations advance only when a test calls Pass.
 */
using static Pellorin.Ui.PopupManager.PopupType;

namespace Pellorin.Ui;

public class PopupManagerTests : GameTest
{
    readonly List<string> story = [];
    readonly PopupManager manager = new();

    public PopupManagerTests()
    {
        // The templates cover different paths: three confirm popups that write to the shared
        // story, mentor with the last sorting layer and a story of its own, and info without any
        // content to animate. There is none for dailyReward, which a test below relies on.
        foreach (var type in new[] { simpleConfirm, confirmList, consumeGem })
            Templates.Add(type + "_Popup", () => Build(new TestPopup { Story = story }, type.ToString()));
        Templates.Add("mentor_Popup", () => Build(new TestPopup { sortingLayerOrder = BasePopup.SortingLayerOrder.last }, "mentor"));
        Templates.Add("info_Popup", () => new SceneObject("info", Box.Fill()) { new BasePopup() });
        App.Scenes.Open.Last().Add(new SceneObject("Popups", Box.Fill()) { new Canvas(), manager });
        manager.Added += (_, args) => story.Add($"{args.type} added");
        manager.Removed += (_, args) => story.Add($"{args.type} removed");
    }

    /// <summary>
    /// The overlay is added before the content, so it lies behind it: later children are on top.
    /// </summary>
    static SceneObject Build(TestPopup popup, string name)
    {
        popup.overlay = new();
        popup.content = new("Content", new Box(400, 300));
        popup.acceptButton = new();
        popup.cancelButton = new();
        popup.content.Add(new SceneObject("Yes", new Box(100, 50)) { popup.acceptButton });
        popup.content.Add(new SceneObject("No", new Box(100, 50)) { popup.cancelButton });
        return new(name, Box.Fill()) { popup, new SceneObject("Overlay", Box.Fill()) { new Picture(), popup.overlay }, popup.content };
    }

    /// <summary>
    /// The popup opens inside Add, so the story already has its opened and added lines when these
    /// handlers are attached. TrimEnd removes the space that remains when an answer carries no
    /// data.
    /// </summary>
    TestPopup Open(PopupManager.PopupType type, params (string, object)[] data)
    {
        var popup = (TestPopup)manager.Add(type, data.ToDictionary(pair => pair.Item1, pair => pair.Item2));
        popup.OnAccept += (_, args) => story.Add($"{type} accepted {args.data}".TrimEnd());
        popup.OnCancel += (_, _) => story.Add($"{type} cancelled");
        return popup;
    }

    [Theory]
    [InlineData("accept", "simpleConfirm accepted")]
    [InlineData("cancel", "simpleConfirm cancelled")]
    [InlineData("overlay", "simpleConfirm cancelled")]
    [InlineData("back key", "simpleConfirm accepted")] // The back key gives no answer, so the click after it still counts.
    public void A_popup_reports_exactly_one_answer_before_it_has_closed(string way, string answer)
    {
        // Without this setting, the test could not count on a click on the overlay to cancel.
        var popup = Open(simpleConfirm, ("overlayEnabled", true));
        popup.OnClosed += (_, _) => story.Add("closed");
        // Half a second is enough for the opening animation, whose end writes the last line below.
        Pass(0.5);
        Assert.Equal(["simpleConfirm opened", "simpleConfirm added", "grown"], story);
        Assert.Equal((1f, 0.8f), (popup.content!.Transform.LocalScale.Y, popup.overlay!.Get<Picture>()!.Alpha));

        story.Clear();
        switch (way)
        {
            case "accept": popup.acceptButton!.Click(); break;
            case "cancel": popup.cancelButton!.Click(); break;
            case "overlay": popup.overlay.Click(); break;
            default: manager.RemoveLast(); break;
        }
        // This click comes while the popup is closing. After a real answer it must be ignored.
        popup.acceptButton!.Click();
        // After 0.1 seconds the closing animation still runs, so only the answer may have been
        // written. The removal follows within the next 0.2 seconds.
        Pass(0.1);
        Assert.Equal([answer], story);
        Pass(0.2);
        Assert.Equal(["simpleConfirm removed", "closed"], story[1..]);
        Assert.False(popup.SceneObject.Active);
    }

    /// <summary>The popup must stay open, with the new handlers.</summary>
    [Fact]
    public void A_handler_can_reopen_the_popup_that_calls_it()
    {
        // The handler runs while the click is closing the popup, so the new opening has to stop
        // that close.
        Open(simpleConfirm).OnAccept += (_, _) => Open(simpleConfirm);
        Pass(0.5);
        ((TestPopup)manager.openPopups[0]).acceptButton!.Click();
        // This is longer than the closing animation, so a close that was not stopped would have
        // removed the popup by now.
        Pass(0.5);
        var again = (TestPopup)Assert.Single(manager.openPopups);
        Assert.Equal((true, 1f), (again.SceneObject.Active, again.content!.Transform.LocalScale.Y));
        again.acceptButton!.Click();
        Pass(0.5);
        Assert.Empty(manager.openPopups);
        // One line comes from each click. If the handlers of the first opening were still
        // attached, the second click would write more and open the popup again.
        Assert.Equal(2, story.Count(line => line == "simpleConfirm accepted"));
    }

    [Fact]
    public void Opening_an_open_popup_again_only_brings_it_to_the_front()
    {
        Open(simpleConfirm);
        Open(confirmList);
        Open(simpleConfirm);
        // The last entry is the one in front, and the reopened popup has moved there without
        // appearing twice.
        Assert.Equal([confirmList, simpleConfirm], manager.openPopups.Select(popup => popup.type));
        manager.RemoveLast();
        manager.RemoveLast(); // This call closes the other popup, although the first one is still closing.
        Pass(0.3);
        Assert.Empty(manager.openPopups);
    }

    /// <summary>The rest of the payload stays when the popup opens again.</summary>
    [Fact]
    public void Gems_from_a_video_are_removed_when_the_popup_opens_again()
    {
        var popup = Open(consumeGem, ("payload", new Dictionary<string, object> { ["place"] = 3 }));
        popup.CallTapsellAcceptEvent(12);
        // The accept event carries 0, while the 12 gems travel in the payload.
        Assert.Equal("consumeGem accepted 0", story[^1]);
        Assert.Equal(12, popup.payload!["videoGemsGained"]);
        // This opening passes no payload, so the old one is kept apart from the gems.
        Open(consumeGem);
        Assert.Equal(["place"], popup.payload!.Keys);
    }

    [Fact]
    public void Popups_of_the_last_sorting_layer_stay_on_top()
    {
        // The mentor popup is opened first, so the later ones must be inserted before it.
        manager.Add(mentor);
        manager.Add(simpleConfirm);
        manager.Add(info);
        Assert.Equal(["simpleConfirm", "info", "mentor"], manager.SceneObject.Children.Select(popup => popup.Name));
    }

    [Fact]
    public void A_popup_without_content_closes_at_once()
    {
        // No time passes before the checks, so the removal must happen within Close itself.
        manager.Add(info).Close();
        Assert.Empty(manager.openPopups);
        Assert.Equal(["info added", "info removed"], story);
        manager.RemoveWithAnimation(info); // The popup is already closed, so this call must do nothing.
        Assert.Equal("info removed", Assert.Single(story.Skip(1)));
    }

    /// <summary>Otherwise the caller would wait forever for the popup to close.</summary>
    [Fact]
    public void A_popup_without_a_template_is_cancelled_and_closed_at_once()
    {
        // The second round shows that opening the same type again works like the first time.
        for (var opening = 1; opening <= 2; opening++)
        {
            var popup = (BaseConfirmPopup)manager.Add(dailyReward);
            // The handlers are attached after Add has returned, so the cancellation must wait
            // until then to be heard.
            popup.OnCancel += (_, _) => story.Add("cancelled");
            popup.OnClosed += (_, _) => story.Add("closed");
            Pass(0.1);
            Assert.Empty(manager.openPopups);
        }
        // The second round ends with one cancelled but two closed lines: the popup object is
        // reused, and it keeps its OnClosed handlers while the earlier OnCancel handlers are gone.
        Assert.Equal(["dailyReward added", "dailyReward removed", "cancelled", "closed", "dailyReward added", "dailyReward removed",
            "cancelled",
            "closed", "closed"], story);
    }

    /// <summary>Otherwise they would cover the game.</summary>
    [Fact]
    public void Popups_that_fail_to_open_or_close_are_removed()
    {
        // The setting is a string where a bool is expected, so opening throws. The exception
        // reaches the caller, but the popup may not stay in the list.
        Assert.Throws<InvalidCastException>(() => Open(simpleConfirm, ("overlayEnabled", "yes")));
        Assert.Empty(manager.openPopups);
        // Closing this popup throws. RemoveAll must not pass that on and must still close the
        // other one.
        Open(confirmList).FailsToClose = true;
        Open(simpleConfirm);
        manager.RemoveAll();
        Assert.Empty(manager.openPopups);
        Assert.DoesNotContain(manager.SceneObject.Children, popup => popup.Active);
    }

    sealed class TestPopup : BaseConfirmPopup
    {
        public List<string> Story { get; init; } = [];
        public bool FailsToClose { get; set; }

        public override void Open(object? data)
        {
            base.Open(data);
            Story.Add($"{type} opened");
        }

        public override void Closed()
        {
            // The base class finishes its work first, so the exception strikes after the normal
            // closing steps.
            base.Closed();
            if (FailsToClose)
                throw new InvalidOperationException();
        }

        protected internal override void OnAddTransitionCompleted() => Story.Add("grown");
    }
}
