using System.Net;

namespace Pellorin.Social;

/// <summary>The tab with the profile of the player's own tribe, in which the tribe's leaders can also edit the tribe.</summary>
/// <remarks>The creator can edit the description. The creator and the elders can raise the maximum number of members.</remarks>
public sealed class MyTribeProfileView : OwnTribeView
{
    readonly Button memberCountUpgradeButton = new();
    readonly TextInput descriptionEditField = Kit.MessageInput(120);
    SceneObject editPanel = null!;

    public bool upgradeAvailable => tribeData != null && _player.iAmTribeAuthority
        && tribeData.Level < _scriptEngine.GetVariable("@maxLevel", new("tribe")).AsInt;

    public static SceneObject Build(MyTribeProfileView view) => Build(view,
        view.editPanel = new("Edit", Box.Fill()) { new Column(), Kit.Field(null, view.descriptionEditField) },
        Kit.Button("blue", new("button_text_upgrade"), view.memberCountUpgradeButton, 210),
        Kit.Button("red", new("leave_tribe"), view.leaveButton, 190));

    protected override Task OnCreated()
    {
        memberCountUpgradeButton.Clicked += UpgradeMemeberCountButton;
        descriptionEditField.Ended += _ => DescriptionEdit();
        return base.OnCreated();
    }

    protected override void ShowTexts(TribeData tribe)
    {
        base.ShowTexts(tribe);
        memberCountUpgradeButton.SceneObject.Active = upgradeAvailable;
        editPanel.Active = RoleOfPlayer() == Tribe.TribeRole.CREATOR;
        editPanel.Parent!.Children[0].Active = !editPanel.Active;
        if (!descriptionEditField.IsFocused)
            descriptionEditField.Text = tribe.Description;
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
            SocialRequest.Post(AppConfig.DEF_TRIBE_UPGRADE, UntilSessionEnds(RequestUpgrade_Callback),
                (AppConfig.DEF_LEVEL, level.ToString()),
                (AppConfig.DEF_CONSUMED_GEM, gem.ToString()), (AppConfig.DEF_CURRENT_GEM, _player.pearl.ToString()));
        };
    }

    /// <summary>
    /// Processes the server's response to the request to upgrade the tribe, and takes the price from the player if the tribe was upgraded.
    /// </summary>
    /// <remarks>If the game rules refuse the payment, the tribe stays upgraded anyway.</remarks>
    void RequestUpgrade_Callback(NetworkResult result)
    {
        memberCountUpgradeButton.Interactable = true;
        if (result.response == HttpStatusCode.Conflict)
            LogManager.Alert("tribe_was_upgraded_from_other_side_alert");
        if (result.response != HttpStatusCode.OK || ThriftCodec.TryRead<TribeData>(result.data) is not { } enlarged)
            return;
        // The rules calculate the price from the level before the upgrade, but news from the server may already have set the new level.
        _player.tribe!.level = enlarged.Level - 1;
        var upgrade = new Scripting.ExecutionContext("tribe", _player.tribe, "OnUpgrade");
        if (!_scriptEngine.FireCheck(upgrade) || !_scriptEngine.FireEvent(upgrade))
            Qeltlogger.LogError("Script check did not pass for tribe upgrade. Tribe was upgraded but its price could not be taken.");
        _player.tribe.Take(enlarged);
        _player.UpdateGemGUI(true);
    }

    void DescriptionEdit()
    {
        if (!IsActive || tribeData == null)
            return;
        if (descriptionEditField.Text == "" && !App.Input.KeysDown.Contains(Key.Enter))
        {
            descriptionEditField.Text = tribeData.Description; // Only the Enter key can save an empty description.
            return;
        }
        var text = Toolbox.ChatMessageCorrection(descriptionEditField.Text);
        if (text == tribeData.Description)
            return;
        SocialRequest.Post(AppConfig.DEF_TRIBE_EDIT_DESCRIPTION, result => Warn(result, "Tribe description change response is : "),
            (AppConfig.DEF_DESCRIPTION, text));
        tribeData.Description = text;
        UpdateView();
    }
}
