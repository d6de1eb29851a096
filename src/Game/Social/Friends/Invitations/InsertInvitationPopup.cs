using System.Net;

namespace Pellorin.Social;

/// <summary>Lets the player enter the invitation code of the friend who has recommended the game.</summary>
public sealed class InsertInvitationPopup : BaseConfirmPopup
{
    readonly TextInput input = new() { MaxLength = 30 };
    readonly TextLocalization errorText = new();

    /// <summary>Raised when the server has accepted the invitation code that the player has entered.</summary>
    public event Action? invitationCodeConsumed;

    public static SceneObject Build()
    {
        var popup = new InsertInvitationPopup();
        return PopupFrame.Build(popup, new("insert_invitation_title"),
            Kit.Field(new("invitation_code_field"), popup.input), Kit.Error(popup.errorText, popup.input),
            PopupFrame.Buttons(Kit.Button("green", new("ok_button"), popup.acceptButton = new())),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    public override void Open(object? data)
    {
        base.Open(null);
        errorText.SetText(false, "");
    }

    protected override void AcceptButton_clicked()
    {
        // The server would take the same code for a repeated request, and send the reward again without adding it to the account.
        errorText.SetText(true, input.Text == "" ? "invitation_field_is_empty"
            : _player.usedInvitationCode ? "invitation_code_used" : "");
        if (errorText.localizationKey != "")
            return;
        acceptButton!.Interactable = false;
        SocialRequest.Post(AppConfig.DEF_ACCEPT_INVITATION_URL, Callback, (_scriptEngine.GetConstant("INVITATION_CODE"), input.Text));
    }

    void Callback(NetworkResult result)
    {
        if (IsDestroyed)
            return;
        acceptButton!.Interactable = true;
        if (result.response == HttpStatusCode.Conflict)
            errorText.SetText(true, "invitation_code_used");
        else if (result.response == HttpStatusCode.NotFound)
            errorText.SetText(true, "invitation_code_is_invalid");
        if (result.response != HttpStatusCode.OK)
            return;
        _player.usedInvitationCode = true;
        foreach (var entry in (ThriftCodec.TryRead<NetworkResultData>(result.data)?.Reward ?? []).Take(1))
        {
            var reward = new Requirement(entry);
            _player.AddResource(reward, Player.ResourceUpdateEvent.InviteReward, "invited");
            GUIAnimator.AchieveOneByOne(reward, input.Transform.Position, 1.5f);
        }
        base.AcceptButton_clicked();
        invitationCodeConsumed.Raise(handler => handler());
        _sceneManager.mapElements.Get<Club>(MapElement.Type.club)?.InvokeUpdateData();
        AnalyticController.Instance.LogEvent("invitedByFriend");
    }
}
