using System.Net;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Players;
using Pellorin.Protocol;
using Pellorin.Scripting;
using Pellorin.Ui;

namespace Pellorin.Social;

/// <summary>The player's own tribe, where he does what his part in it allows.</summary>
public sealed class MyTribeProfileView : TribeProfileView, IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    /// <summary>What is done with a member: the path, and the beginning of the question's texts.</summary>
    static readonly Dictionary<ListButtonData.Type, (string Path, string Question)> orders = new()
    {
        [ListButtonData.Type.tribeMemberDemote] = (AppConfig.DEF_TRIBE_MEMBER_DEMOTE, "demote_tribe_member"),
        [ListButtonData.Type.tribeMemberPromote] = (AppConfig.DEF_TRIBE_MEMBER_PROMOTE, "promote_tribe_member"),
        [ListButtonData.Type.kickFromTribe] = (AppConfig.DEF_KICK_FROM_TRIBE, "kick_member_from_tribe"),
    };

    readonly Button leaveButton = new(), memberCountUpgradeButton = new();
    readonly TextInput descriptionEditField = new() { MaxLength = 120 };
    SceneObject editPanel = null!;
    Tribe? followed;

    public override Type type => Type.profile;

    public bool upgradeAvailable => tribeData != null && _player.iAmTribeAuthority
        && tribeData.Level < _scriptEngine.GetVariable("@maxLevel", new("tribe")).AsInt;

    public static SceneObject Build(MyTribeProfileView view) => Build(view,
        view.editPanel = new("Edit", Box.Fill()) { new Column(), Kit.Field(null, view.descriptionEditField) },
        Kit.Button("blue", new("button_text_upgrade"), view.memberCountUpgradeButton, 210),
        Kit.Button("red", new("leave_tribe"), view.leaveButton, 190));

    /// <summary>A member's menu asks for something.</summary>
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
        memberCountUpgradeButton.Clicked += UpgradeMemeberCountButton;
        descriptionEditField.Ended += _ => DescriptionEdit();
        membersRecycler.owner = this;
        return base.OnCreated();
    }

    protected override void OnActivated()
    {
        followed = _player.tribe;
        followed?.DataChanged += Tribe_DataChangedHandler;
    }

    protected override void OnDeactivated() => followed?.DataChanged -= Tribe_DataChangedHandler;

    protected override void UpdateView()
    {
        tribeData = _player.tribe?.tribeData;
        if (tribeData == null)
            return;
        base.UpdateView();
        memberCountUpgradeButton.SceneObject.Active = upgradeAvailable;
        editPanel.Active = RoleOfPlayer() == Tribe.TribeRole.CREATOR;
        editPanel.Parent!.Children[0].Active = !editPanel.Active;
        if (!descriptionEditField.IsFocused)
            descriptionEditField.Text = tribeData.Description;
    }

    protected override PlayerRelation.Type SetTribeMembersRelationType() => RoleOfPlayer() switch
    {
        Tribe.TribeRole.CREATOR => PlayerRelation.Type.tribeCreator,
        Tribe.TribeRole.ELDER => PlayerRelation.Type.tribeElder,
        Tribe.TribeRole.MEMBER => PlayerRelation.Type.tribeMember,
        _ => PlayerRelation.Type.none,
    };

    static void Warn(NetworkResult result, string text)
    {
        if (result.response != HttpStatusCode.OK)
            Qeltlogger.LogWarning(text + result.response);
    }

    static void Ask(string title, string message, string name, Action accepted) =>
        ((BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.simpleConfirm, new Dictionary<string, object>
        {
            ["title"] = title, ["message"] = message, ["message_args"] = new object[] { name.AsTyped() },
        })).OnAccept += (_, _) => accepted();

    Tribe.TribeRole RoleOfPlayer() =>
        (Tribe.TribeRole)(tribeData?.Members.Find(member => member.Name == _player.playerName)?.TribeRole ?? 0);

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

    void UpgradeMemeberCountButton()
    {
        if (!upgradeAvailable)
        {
            LogManager.Alert("tribe_upgrade_not_available", alertPosiotion: LogManager.AlertPosition.middle);
            return;
        }
        var requirements = new Requirements(_scriptEngine.GetVariable("@upgradeRequirements", new("tribe", _player.tribe)).AsMap!);
        var gem = requirements.Find(requirement => requirement.product.type == Resource.Type.gem)?.count ?? 0;
        var level = tribeData!.Level;
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.confirmGem, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true,
            ["title"] = "tribe_member_count_upgrade_title",
            ["message"] = "tribe_member_count_upgrade_message",
            ["message_args"] = new object[] { Tribe.MaxMemberCount(level).ToString(), Tribe.MaxMemberCount(level + 1).ToString() },
            ["buttonText"] = "button_text_upgrade",
            ["requirements"] = requirements,
            ["gemCount"] = gem,
        });
        popup.OnAccept += (_, _) =>
        {
            memberCountUpgradeButton.Interactable = false;
            SocialRequest.Post(AppConfig.DEF_TRIBE_UPGRADE, RequestUpgrade_Callback, (AppConfig.DEF_LEVEL, level.ToString()),
                (AppConfig.DEF_CONSUMED_GEM, gem.ToString()), (AppConfig.DEF_CURRENT_GEM, _player.pearl.ToString()));
        };
    }

    /// <summary>The server has enlarged the tribe: what the rules say of the price cannot undo that.</summary>
    void RequestUpgrade_Callback(NetworkResult result)
    {
        if (IsDestroyed)
            return;
        memberCountUpgradeButton.Interactable = true;
        if (result.response == HttpStatusCode.Conflict)
            LogManager.Alert("tribe_was_upgraded_from_other_side_alert");
        if (result.response != HttpStatusCode.OK || ThriftCodec.TryRead<TribeData>(result.data) is not { } enlarged)
            return;
        var upgrade = new Scripting.ExecutionContext("tribe", _player.tribe, "OnUpgrade");
        if (!_scriptEngine.FireCheck(upgrade) || !_scriptEngine.FireEvent(upgrade))
            Qeltlogger.LogError("Script check did not pass for tribe upgrade. Tribe was upgraded but its price could not be taken.");
        _player.tribe!.Take(enlarged);
        _player.UpdateGemGUI(true);
    }

    void DescriptionEdit()
    {
        if (!IsActive || tribeData == null || descriptionEditField.Text == "" && !App.Input.KeysDown.Contains(Key.Enter))
            return;
        var text = Toolbox.ChatMessageCorrection(descriptionEditField.Text);
        if (text == tribeData.Description)
            return;
        SocialRequest.Post(AppConfig.DEF_TRIBE_EDIT_DESCRIPTION, result => Warn(result, "Tribe description change response is : "),
            (AppConfig.DEF_DESCRIPTION, text));
        tribeData.Description = text;
        UpdateView();
    }
}
