namespace Pellorin.Social;

/// <summary>Opens the friends' club when the player clicks the button on the same scene object.</summary>
public sealed class InvitationButton : Component
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () => Navigator.instance!.Push(Navigator.ScreenType.club);
}
