namespace Pellorin.Social;

/// <summary>A row in the inbox that displays a message or an advert.</summary>
public sealed class InboxItemRenderer : BaseItemRenderer
{
    readonly NativeAdMessageItem nativeAdMessageItem = new();

    public InboxMessageItem inboxMessageItem { get; } = new();

    public static SceneObject Build()
    {
        var row = new InboxItemRenderer();
        return new("InboxItem", Box.Fill()) { row, InboxMessageItem.Build(row), NativeAdMessageItem.Build(row.nativeAdMessageItem) };
    }

    public override void SetData(object data)
    {
        if (data is InboxMessage message)
        {
            nativeAdMessageItem.Hide();
            inboxMessageItem.Show();
            inboxMessageItem.SetData(message);
        }
        else if (data is NativeAdDataWrapper ad)
        {
            inboxMessageItem.Hide();
            nativeAdMessageItem.Show();
            nativeAdMessageItem.SetData(ad);
        }
    }

    /// <summary>
    /// Passes the player's decision about a message ("accept", "reject" or an empty text) to the inbox screen, which performs the action.
    /// </summary>
    public void InboxItmButtonAction(string decision) => Get<RecyclerEventHandler>()?.ClickEventSender(
        new(index, this, inboxMessageItem.GenerateButtonAction(decision)));

    public void ShowUserProfile() => SocialRequest.ShowProfile(inboxMessageItem.messageData.SenderName);

    public void ShowTribeProfile()
    {
        if (ServerMessageItem.After("tribeId=", inboxMessageItem.messageData.Url) is not "" and var tribeId)
            _navigator.Push(Navigator.ScreenType.tribeprofile, new(new Dictionary<string, object> { [AppConfig.DEF_TRIBE_ID] = tribeId }));
        else
            Qeltlogger.LogError("Could not extract tribe ID from URL.");
    }
}
