namespace Pellorin.Social;

/// <summary>Displays the profile of another tribe, which the player can ask to join.</summary>
public sealed class OtherTribeProfileView : TribeProfileView
{
    readonly Button joinButton = new(), backButton = new();

    /// <summary>Raised when the player clicks the Back button to leave the tribe's profile.</summary>
    public event Action? OnBackButtonClicked;

    public override Type type => Type.tribeProfileView;

    public static SceneObject Build(OtherTribeProfileView view) => Build(view, null,
        Kit.Button("green", new("button_text_requestTribeMembership"), view.joinButton, 220),
        Kit.Button("blue", new("back_button"), view.backButton, 150));

    protected override Task OnCreated()
    {
        joinButton.Clicked += TribeJoinListener;
        backButton.Clicked += () => OnBackButtonClicked.Raise(handler => handler());
        return base.OnCreated();
    }

    protected override PlayerRelation.Type SetTribeMembersRelationType() => PlayerRelation.Type.otherTribeMember;

    void TribeJoinListener()
    {
        var unlockLevel = _scriptEngine.GetVariable("@unlockLevel", new("tribe")).AsInt;
        if (_player.level < unlockLevel)
            SocialRequest.Tell("tribe_not_available", unlockLevel);
        else
            SocialRequest.AskToJoin(tribeData!);
    }
}
