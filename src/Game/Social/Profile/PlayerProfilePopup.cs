/*
 * Requests a player's extended record by name and displays it. Open shows the waiting picture and
 * sends the request. The answer either fills the texts and totals through SetData and reveals the
 * profile, or raises an alert and dismisses the popup. Answers that belong to an earlier opening
 * are dropped, because the same popup can be opened for one player after another.
 */
using System.Net;

namespace Pellorin.Social;

/// <summary>Displays the public profile of a player.</summary>
/// <remarks>The popup's data contains the name of that player as "playername".</remarks>
public sealed class PlayerProfilePopup : BasePopup
{
    readonly TextLocalization playerName = new(), tribeName = new();
    readonly TextLocalization level = new(), likes = new(), population = new(), storageCapacity = new();
    readonly ListUI list = new(PlayerProfileExtensionItemRenderer.Build);
    readonly Button likesButon = new();
    readonly SceneObject waitObject = new("Wait", new Box(110, 110)) { Kit.Picture("waiting") };
    /// <summary>
    /// Build assigns both objects, so an instance must come from Build before Open or SetData can
    /// use them.
    /// </summary>
    SceneObject profileView = null!, tribeContainer = null!;

    public static SceneObject Build()
    {
        var popup = new PlayerProfilePopup();
        popup.tribeContainer = new("Tribe", Box.Top(44))
        {
            new Row { Spacing = 10, Align = Anchor.Center },
            Kit.Icon("tribe-button-icon", 42),
            new SceneObject("Name", new Box(null, 44)) { new Label { FontSize = 23, IsBold = true, Color = Kit.Ink }, popup.tribeName },
        };
        popup.profileView = new("Profile", Box.Top())
        {
            new Column { Spacing = 16 },
            new SceneObject("Numbers", Box.Top(60))
            {
                new Row { Spacing = 14, Align = Anchor.Center },
                Number("level", popup.level), Number("heart", popup.likes, popup.likesButon),
                Number("population", popup.population), Number("storage", popup.storageCapacity),
            },
            popup.tribeContainer,
            new SceneObject("Totals", Box.Top()) { new Grid(0, 44) { Columns = 1, Spacing = new(4) }, popup.list },
        };
        return PopupFrame.Build(popup, popup.playerName, popup.waitObject, popup.profileView, PopupFrame.CloseButton(new(popup.Close)));
    }

    public override void Open(object? data)
    {
        // The old profile is hidden first, so that the numbers of the previously shown player are
        // not visible while the new request runs.
        ShowProfile(false);
        base.Open(data);
        if (bundle?.GetValueOrDefault(AppConfig.DEF_Profile_Player_Name)?.ToString() is not { } name)
            return;
        // The name from the popup's data is shown at once. SetData replaces it with the name in
        // the server's record.
        playerName.SetText(false, name.AsName());
        // The callback compares this copy with the field. If 3 was stored here and openings is 4
        // when the answer arrives, the answer belongs to an earlier opening and is ignored.
        // Without this, a slow answer could overwrite the profile of the player who was requested
        // later.
        var opening = openings;
        SocialRequest.Post(AppConfig.DEF_Player_Extended_Record_By_Name, result =>
        {
            if (!IsDestroyed && opening == openings && !isClosing)
                RequestExtendedPlayerProfileView_Callback(result);
        }, (AppConfig.DEF_Profile_Player_Name, name));
    }

    protected override Task OnCreated()
    {
        likesButon.Clicked += OpenLikersPopup;
        return base.OnCreated();
    }

    void RequestExtendedPlayerProfileView_Callback(NetworkResult result)
    {
        if (result.response == HttpStatusCode.OK)
        {
            // The texts are filled before the view becomes visible, so the player does not see it
            // with old values.
            SetData(ThriftCodec.FromBytes<PlayerRecord>(result.data!));
            ShowProfile(true);
            return;
        }
        Qeltlogger.LogWarning("request player extended profile failed " + result.response);
        LogManager.Alert("this_player_profile_not_reachable", alertPosiotion: LogManager.AlertPosition.middle);
        // Open has already hidden the profile view, so only the waiting picture is left to remove.
        waitObject.Active = false;
        OverlayClicked();
    }

    void SetData(PlayerRecord player)
    {
        level.SetText(false, Kit.Number(player.Level));
        likes.SetText(false, Kit.Number(player.LikesReceivedCount));
        population.SetText(false, Kit.Number(player.CityPopulation));
        storageCapacity.SetText(false, Kit.Number(player.StorageCapacity));
        playerName.SetText(false, player.Name.AsName());
        // A tribe name of "0" means that the player has no tribe. The text is still set below, but
        // it stays invisible because its container is inactive.
        tribeContainer.Active = player.TribeName != "0";
        tribeName.SetText(false, player.TribeName.AsName());
        // The order of these entries is the order of the rows. Each pairs a text key with a total,
        // and the row itself turns an unknown total into 0.
        list.data =
        [
            new PlayerProfileExtensionItem("player_profile_total_coop_contribution", player.TotalCoopContribution),
            new PlayerProfileExtensionItem("player_profile_total_tribe_donation", player.TotalTribeDonation),
            new PlayerProfileExtensionItem("player_profile_total_caravansaries_completed", player.TotalCaravansariesCompleted),
            new PlayerProfileExtensionItem("player_profile_total_orders_completed", player.TotalOrdersCompleted),
            new PlayerProfileExtensionItem("player_profile_gifts_sent", player.GiftsSent),
            new PlayerProfileExtensionItem("player_profile_total_income", player.TotalIncome),
        ];
    }

    /// <summary>
    /// Exactly one of the two objects is active after each call: the waiting picture or the
    /// profile.
    /// </summary>
    void ShowProfile(bool isThere) => (waitObject.Active, profileView.Active) = (!isThere, isThere);

    void OpenLikersPopup()
    {
        if (!_userManager.isMapVisitMode)
            _popupManager.Add(PopupManager.PopupType.likersList);
    }

    /// <summary>
    /// Builds a counter with an icon and a number. The icon's name serves both as the name of the
    /// object and as the name of the sprite.
    /// </summary>
    static SceneObject Number(string icon, TextLocalization text, Button? button = null)
    {
        var number = new SceneObject(icon, new Box(142, 56))
        {
            Kit.Picture("counter"),
            new SceneObject("Icon", Box.At(2, 0, 46, 46, Anchor.Left))
            {
                new Picture(Kit.Sprite(icon)) { PreservesAspect = true, CatchesTouches = false },
            },
            new SceneObject("Value", Box.Fill(new(50, 4, 12, 6))) { Kit.Caption(24), text },
        };
        // The button goes on the counter's own object, not on the icon, and the icon does not
        // catch touches. Only the likes counter passes a button.
        if (button != null)
            number.Add(button);
        return number;
    }
}
