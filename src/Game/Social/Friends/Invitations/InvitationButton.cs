namespace Pellorin.Social;

/// <summary>Makes the button beside it lead to the friends' club.</summary>
public sealed class InvitationButton : Component
{
    protected override void OnStarted() => Get<Button>()!.Clicked += () => Navigator.instance!.Push(Navigator.ScreenType.club);
}
