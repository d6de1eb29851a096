/*
 * Provokes refusals in the running game and compares the text keys it then shows. A refusal comes
 * from bad input, from a handler replaced in Server.Paths, or from server data changed behind the
 * game's back while a question or a list is already open. Submit serves the popups with text
 * fields: it fills in and confirms the top one and returns its error key, or null once it has
 * closed. Errors outside such popups are read from Alert. Each step builds on the popups, screens
 * and server data left by the previous ones, so the order inside a test matters.
 */
using static Pellorin.Core.ServerMessageManager.MessageType;
using static Pellorin.Ui.PopupManager.PopupType;

namespace Pellorin.EndToEnd;

/// <summary>Tests how the game explains that the server has refused a request. The player must be able to continue.</summary>
public sealed class RefusalTests : SocialTest
{
    /// <summary>
    /// Looked up anew on each use, so after a popup has closed it means the one that took its
    /// place. It throws if no popup is open.
    /// </summary>
    static BasePopup Popup => PopupManager.instance!.openPopups[^1];

    [Fact]
    public void Invalid_input_is_explained_and_can_be_corrected()
    {
        var gems = Player.pearl;
        Open(Navigator.ScreenType.settings);
        Click("settings_invitation_code");
        Assert.Equal("invitation_field_is_empty", Submit(""));
        Assert.Equal("invitation_code_is_invalid", Submit("Nobody"));
        // The server grants the reward but its answer is lost, so the game asks again. The
        // repetition must neither pay another 10 gems nor be refused as a used code.
        LoseFirstResponse("relation/invitedByFriend");
        Assert.Null(Submit("sahar"));
        Assert.Equal(gems + 10, Player.pearl);
        Click("settings_invitation_code");
        Assert.Equal("invitation_code_used", Submit("sahar"));
        Assert.Equal(gems + 10, Player.pearl);
        // The refused code has left its popup open. Without this it would remain below the popups
        // of the next part.
        PopupManager.instance!.RemoveAll();

        PopupManager.instance.Add(vandrelregisterphone);
        Assert.Equal("vandrel_register_phone_is_empty", Submit(""));
        Assert.Equal("vandrel_register_phone_is_invalid", Submit("123456789"));
        Assert.Equal("vandrel_register_phone_is_invalid", Submit("ten letters"));
        // The real handler is kept because the registration below needs it again after the
        // simulated 406.
        var register = Server.Paths["vandrel/registerPhone"];
        Server.Paths["vandrel/registerPhone"] = _ => new(406);
        Assert.Equal("response_406", Submit("09121234567"));
        Server.Paths["vandrel/registerPhone"] = register;
        Submit("09121234567");
        Click("vandrel_retry_button"); // The player has entered a wrong number.
        // The digits are Persian and the number starts with +49, yet it must be accepted. Null
        // means that the popup has closed, and the next line finds its successor on top.
        Assert.Null(Submit("+۴۹۱۵۱۱۲۳۴۵۶۷"));
        Assert.Equal(vandrelcompleteregistration, Popup.type);
        // Two texts leave the third field unfilled, which gives the error about empty fields. With
        // three texts the check gets further and refuses the wrong code "1".
        Assert.Equal("vandrel_completion_some_fields_is_empty", Submit("1", "Sara"));
        Assert.Equal("vandrel_completion_data_is_invalid", Submit("1", "Sara", "Amiri"));
        // The space after the correct code must not make it invalid.
        Submit(Assert.Single(Server.Accounts).Data.Code!.Value + " ", "Sara", "Amiri");
        Assert.Equal("vandrel_free", Account.CurrentEventName);
        Assert.Equal("vandrel_reload_title", Popup.bundle!["title"]);
        Assert.DoesNotContain(Popup.SceneObject.GetAllInChildren<Picture>(), picture => picture.Sprite == Kit.Sprite("no-connection"));
    }

    [Fact]
    public void Missing_or_refused_data_ends_the_waiting_animation()
    {
        SocialRequest.ShowProfile("Nobody");
        Pass(2);
        Assert.Empty(PopupManager.instance!.openPopups);
        Assert.Equal("this_player_profile_not_reachable", Alert);

        Open(Navigator.ScreenType.tribeprofile, ("tribeId", 99));
        // No screen may be left on the stack when its tribe can't be loaded.
        Assert.Null(Screens.Peek());

        // The handlers must be replaced before the screens open, since opening them triggers the
        // requests.
        foreach (var path in (string[])["relation/search", "tribe/search", "player/leaderboard"])
            Server.Paths[path] = _ => Reply.Forbidden;
        Open(Navigator.ScreenType.club, ("selectedTab", 2));
        Open(Navigator.ScreenType.tribe, ("selectedTab", (int)TribeBaseView.Type.search));
        Open(Navigator.ScreenType.allrankings);
        Pass(5);
        Assert.DoesNotContain(App.Scenes.FindAll<Picture>(), picture => picture.Sprite == Kit.Sprite("waiting"));
    }

    [Fact]
    public void A_full_tribe_and_an_upgrade_by_another_elder_are_explained()
    {
        Open(Navigator.ScreenType.tribe, ("selectedTab", (int)TribeBaseView.Type.profile));
        var view = App.Scenes.Find<MyTribeProfileView>()!;
        var tribe = Server.TribeOf((int)Player.id)!;
        view.SceneObject.GetAllInChildren<Button>().First().Click(); // The first button upgrades the tribe.
        // The question has to be open before the level rises, so that the player confirms an
        // upgrade from a level which is no longer current.
        Pass(1);
        tribe.Level++; // Another elder has upgraded the tribe first.
        Accept();
        Assert.Equal("tribe_was_upgraded_from_other_side_alert", Alert);
        // After the refusal the button must be usable again.
        Assert.True(view.SceneObject.GetAllInChildren<Button>().First().Interactable);
        Close();

        // Only a player without a tribe can test the refusal of an invitation by a full tribe.
        Player.tribe!.Leave().LogFailure(this);
        Pass(2);
        var boats = Server.World.Tribes.Find(other => other.Name == "Paper Boats")!;
        for (var id = 900; boats.Members.Count < 6; id++)
            boats.Members.Add(new(id, "Somebody"));
        Server.Paths["tribe/getmytribe"] = _ => Reply.NotFound;
        InviteIntoPaperBoats();
        Write(MESSAGE_EVENT_FRIEND_REQUEST, "Juno");
        Pass(1);
        Hud.InboxIndicator.instance!.messages!.RemoveAll(letter => // Otherwise these messages would be below the visible rows.
            letter.Type is not ((short)MESSAGE_EVENT_INVITE_TO_TRIBE or (short)MESSAGE_EVENT_FRIEND_REQUEST));
        Open(Navigator.ScreenType.inbox);
        Answer(MESSAGE_EVENT_INVITE_TO_TRIBE, "accept");
        Assert.Equal("tribe_limit_reached", Alert);
        Assert.False(Player.hasTribe);

        Assert.Single(Server.Accounts).Data.Inbox!.Clear(); // The player has already answered the message on another device.
        // The row is still in the open inbox although the server no longer has the message. This
        // difference causes the refusal.
        Answer(MESSAGE_EVENT_FRIEND_REQUEST, "accept");
        Assert.Equal("inbox_decided_already", Alert);
    }

    /// <summary>Fills in the fields of the popup and confirms it.</summary>
    /// <returns>The text key of the error that the popup shows, or null if the popup has closed.</returns>
    string? Submit(params string[] texts)
    {
        Pass(0.5);
        // The popup is kept in a variable because another one can be on top after Accept.
        var popup = Question;
        // Zip stops at the shorter sequence, so fields without a text keep their content.
        foreach (var (input, text) in popup.SceneObject.GetAllInChildren<TextInput>().Zip(texts))
            input.Text = text;
        Accept();
        return popup.IsActive ? popup.SceneObject.GetAllInChildren<TextLocalization>()
            .First(text => text.SceneObject.Name == "Error").localizationKey : null;
    }
}
