namespace Pellorin.Social;

/// <summary>
/// Opens the screen for inviting friends when the player's experience reaches one of the values that the server's JavaScript program
/// defines.
/// </summary>
public sealed class InviteFriendController : LoadingStateHandler
{
    public List<int> XPs { get; } = [];

    protected override async Task OnLoaderKilled()
    {
        _player.XpChange += Player_XpChange;
        var marks = await JsScript.InviteFriendsController.getInviteFriendsAsync();
        XPs.AddRange(marks.Items.Select(mark => mark.AsInt()));
    }

    void Player_XpChange(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        if (XPs.Exists(mark => args.oldValue < mark && args.newValue >= mark))
            ScreenController.instance!.CallWhenScreenIsFree(() => _navigator.Push(Navigator.ScreenType.inviteFriends));
    }
}
