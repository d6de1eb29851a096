/*
 * Tests the tribe screen as a player uses it: typing, pasting, switching tabs and closing it,
 * while messages arrive or the connection is lost. The tests open the screen through the
 * Navigator, run frames so that it can react, and then look up its components in the scene. What
 * was really sent is read from the server's messages, not from the screen.
 */
namespace Pellorin.Messaging;

public sealed class TribeScreenTests : ChatTest
{
    [Fact]
    public void Enter_sends_the_typed_message_but_closing_the_tribe_screen_does_not()
    {
        Play();
        Navigator.instance!.Push(Navigator.ScreenType.tribe);
        Pass(1);
        var input = App.Scenes.Find<TribeChatBox>()!.SceneObject.GetInChildren<TextInput>()!;
        input.Focus();
        input.Text = "half a";
        Navigator.instance.Pop(quick: false);
        // The second gives a message sent by mistake the time to reach the server.
        Pass(1);
        Assert.Empty(Server.Messages.Last(Topic));

        Navigator.instance.Push(Navigator.ScreenType.tribe);
        Pass(1);
        // The field found before closing is used again, so the screen must keep its objects when
        // it is closed and reopened.
        input.Focus();
        input.Text = "whole";
        App.Input.KeysDown.Add(Key.Enter);
        Pass(1);
        // Single also proves that the abandoned draft was not sent later.
        Assert.Equal("whole", Assert.Single(Server.Messages.Last(Topic)).Message);
        Assert.Equal("", input.Text);
    }

    [Fact]
    public void The_chat_field_drops_emoji_and_the_message_keeps_everything_else()
    {
        Play();
        Navigator.instance!.Push(Navigator.ScreenType.tribe);
        Pass(1);
        var input = App.Scenes.Find<TribeChatBox>()!.SceneObject.GetInChildren<TextInput>()!;
        input.Focus();
        // The text mixes emoji, one of them with a skin tone, with characters that a careless
        // filter would also drop: a zero-width non-joiner, combining accents and a no-break space.
        App.Platform.Device.Clipboard = "می\u200Cروم 😊\r\ncafe\u0301\u00A0! и\u0306 👍🏽안녕";
        App.Input.KeysDown.Add(Key.Paste);
        Pass(1);
        // The line break becomes one space, which follows the space before the removed emoji,
        // hence two spaces. The accents stay separate characters, so the text is not normalized.
        Assert.Equal("می\u200Cروم  cafe\u0301\u00A0! и\u0306 안녕", input.Text);
        var text = input.Text;
        App.Input.KeysDown.Add(Key.Enter);
        Pass(1);
        Assert.Equal(text, Assert.Single(Server.Messages.Last(Topic)).Message);
    }

    [Fact]
    public void An_icon_pulses_beside_the_players_message_until_it_is_delivered()
    {
        Play();
        Navigator.instance!.Push(Navigator.ScreenType.tribe);
        Pass(1);
        // Without the broker, the message stays undelivered and its icon stays visible long enough
        // to be measured twice.
        Broker.IsDead = true;
        Chat.SendChatMessage("hello", withPostCaching: true).LogFailure(this);
        Pass(1);
        var icon = App.Scenes.Find<FlasherTweener>()!.SceneObject;
        var size = icon.Transform.LocalScale;
        Pass(0.1);
        Assert.NotEqual(size, icon.Transform.LocalScale);
        Broker.IsDead = false;
        // Reconnecting can take up to 15 seconds after a long failure, and the message must then
        // still be confirmed.
        Pass(60);
        Assert.Null(App.Scenes.Find<FlasherTweener>());
    }

    [Fact]
    public void The_tribe_button_counts_a_message_that_arrived_while_another_tab_was_open()
    {
        Play();
        Post("first"); // On a new device, the first message counts as read.
        Pass(1);
        var screen = Navigator.instance!.Push(Navigator.ScreenType.tribe)!;
        Pass(1);
        // The chat must be hidden before the second message arrives, or that message would count
        // as read.
        screen.SceneObject.GetInChildren<ListUI>()!.ItemClicked(1, dispatchChangeEvent: true);
        Post("second");
        Pass(1);
        Navigator.instance.Pop(quick: false);
        Pass(1);
        var button = App.Scenes.Find<TribeIndicator>(includeInactive: true)!.SceneObject;
        // The number is 1 and not 2, because "first" was already read.
        Assert.Equal(1, button.GetInChildren<Badge>(includeInactive: true)!.Number);
    }

    [Fact]
    public void Tribe_screen_hides_the_chat_after_the_player_was_removed_from_the_tribe()
    {
        Play();
        var screen = (TribeScreen)Navigator.instance!.Push(Navigator.ScreenType.tribe)!;
        Pass(1);
        Assert.NotNull(App.Scenes.Find<TribeChatView>());
        MyTribe.Members.RemoveAll(member => member.Id == Account.Id);
        // The game does not know of the removal until it loads the tribe's data again.
        Players.Player.instance!.tribe!.ScheduleTribeDataRequest();
        Pass(1);
        Assert.True(screen.opened);
        // The view still exists but is inactive, so the search must include inactive objects.
        Assert.False(screen.SceneObject.GetInChildren<TribeChatView>(includeInactive: true)!.IsActive);
    }

    [Fact]
    public void A_toast_does_not_cover_the_field_in_which_the_player_writes()
    {
        Play();
        Players.Player.instance!.level = 5;
        Navigator.instance!.Push(Navigator.ScreenType.tribe);
        Pass(1);
        ToastManager.instance!.AddToQueue(new(ToastManager.Type.simple, null, new Dictionary<string, object> { ["text"] = "a" }));
        Pass(2);
        // Without a visible toast, the next check would prove nothing.
        Assert.NotNull(ToastManager.instance.liveToast);
        var input = App.Scenes.Find<TribeChatBox>()!.SceneObject.GetInChildren<TextInput>()!;
        // ObjectAt finds what a tap in the middle of the field would hit. A toast above it would
        // be found instead.
        Assert.Equal(input.SceneObject, App.Ui.ObjectAt(input.Box.WorldRectangle.Middle));
    }
}
