using System.Net;

namespace Pellorin.Social;

/// <summary>
/// The base class for the views of the player's own tribe, in which the player can leave the tribe and manage its members.
/// </summary>
/// <remarks>The player's role determines which members the player can promote, demote or remove.</remarks>
public abstract class OwnTribeView : TribeProfileView, IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    /// <summary>
    /// For each action on a tribe member, the path of the server request, and the start of the text keys for the confirmation popup.
    /// </summary>
    static readonly Dictionary<ListButtonData.Type, (string Path, string Question)> orders = new()
    {
        [ListButtonData.Type.tribeMemberDemote] = (AppConfig.DEF_TRIBE_MEMBER_DEMOTE, "demote_tribe_member"),
        [ListButtonData.Type.tribeMemberPromote] = (AppConfig.DEF_TRIBE_MEMBER_PROMOTE, "promote_tribe_member"),
        [ListButtonData.Type.kickFromTribe] = (AppConfig.DEF_KICK_FROM_TRIBE, "kick_member_from_tribe"),
    };

    Tribe? followed;

    public override Type type => Type.profile;

    protected Button leaveButton { get; } = new();

    /// <summary>Performs the action that the player has chosen in a tribe member's menu, after asking for confirmation.</summary>
    public void OnClickEventCalled(ListEvent.ListCustomEventArgs args)
    {
        if (args.data is not ListButtonData.Type order)
            Qeltlogger.LogWarning("DispatchEvent without order");
        else if (orders.TryGetValue(order, out var chosen) && args.selectedItem is PlayerRecord member)
            Ask(chosen.Question + "_confirm_popup_header", chosen.Question + "_confirm_popup_message", member.Name, () =>
                SocialRequest.Post(chosen.Path, result => Warn(result, "Tribe member change response is: "),
                    (AppConfig.DEF_TARGET_PLAYER_ID, member.Id.ToString())));
    }

    protected override Task OnCreated()
    {
        leaveButton.Clicked += LeaveTribe;
        membersRecycler.owner = this;
        return base.OnCreated();
    }

    protected override void OnActivated()
    {
        followed = _player.tribe;
        followed?.DataChanged += Tribe_DataChangedHandler;
        followed?.ScheduleTribeDataRequest(); // Request the tribe's data now, because donations change it without a notice.
    }

    protected override void OnDeactivated() => followed?.DataChanged -= Tribe_DataChangedHandler;

    protected override void UpdateView()
    {
        tribeData = _player.tribe?.tribeData;
        base.UpdateView();
    }

    protected override PlayerRelation.Type SetTribeMembersRelationType() => RoleOfPlayer() switch
    {
        Tribe.TribeRole.CREATOR => PlayerRelation.Type.tribeCreator,
        Tribe.TribeRole.ELDER => PlayerRelation.Type.tribeElder,
        Tribe.TribeRole.MEMBER => PlayerRelation.Type.tribeMember,
        _ => PlayerRelation.Type.none,
    };

    protected static void Warn(NetworkResult result, string text)
    {
        if (result.response != HttpStatusCode.OK)
            Qeltlogger.LogWarning(text + result.response);
    }

    protected Tribe.TribeRole RoleOfPlayer() =>
        (Tribe.TribeRole)(tribeData?.Members.Find(member => member.Name == _player.playerName)?.TribeRole ?? 0);

    static void Ask(string title, string message, string name, Action accepted) =>
        ((BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.simpleConfirm, new Dictionary<string, object>
        {
            ["title"] = title, ["message"] = message, ["message_args"] = new object[] { name.AsName() },
        })).OnAccept += (_, _) => accepted();

    void Tribe_DataChangedHandler(Tribe sender) => UpdateView();

    void LeaveTribe()
    {
        if (RoleOfPlayer() == Tribe.TribeRole.NONE)
            return;
        Ask("leave_tribe", "leave_tribe_confirm_popup_message", tribeData!.Name, () =>
        {
            _player.tribe!.Leave().LogFailure(this);
            if (_navigator.GetLastScreenType() == Navigator.ScreenType.tribe)
                _navigator.OverlayClicked();
        });
    }
}
