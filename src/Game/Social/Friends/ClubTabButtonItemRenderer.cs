/*
 * Looks up the caption key and icon for the FriendListView.Type that ClubScreen puts into its tab
 * list as item data.
 */
namespace Pellorin.Social;

/// <summary>The button of a tab in the friends' club.</summary>
public sealed class ClubTabButtonItemRenderer : BaseTabButtonItemRenderer
{
    /// <summary>
    /// Every view in ClubScreen.listsView needs an entry for its type, because SetData throws a
    /// KeyNotFoundException for a missing one.
    /// </summary>
    static readonly Dictionary<FriendListView.Type, (string Title, string Icon)> looks = new()
    {
        [FriendListView.Type.allFriends] = ("all_friends", "Button_34"),
        [FriendListView.Type.invitedFriends] = ("invited_friends", "gem"),
        [FriendListView.Type.discovery] = ("discovery", "Button_116"),
    };

    public static SceneObject Build() => ScreenFrame.Tab(new ClubTabButtonItemRenderer());

    public override void SetData(object data)
    {
        base.SetData(data);
        var (text, picture) = looks[(FriendListView.Type)data];
        Show(text, picture);
    }
}
