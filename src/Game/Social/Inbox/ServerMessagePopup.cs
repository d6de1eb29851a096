using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.Social;

/// <summary>Displays a message that the server has sent together with its response to an action of the player.</summary>
public sealed class ServerMessagePopup : BasePopup
{
    readonly Message messageRenderer = new();

    public static SceneObject Build()
    {
        var popup = new ServerMessagePopup();
        return PopupFrame.Build(popup, popup.messageRenderer.Sender, [.. popup.messageRenderer.Build(() => popup.ButtonAction("accept")),
            PopupFrame.CloseButton(new(popup.Close))]);
    }

    public override void Open(object? data)
    {
        base.Open(data);
        if (bundle?.GetValueOrDefault("inboxMessage") is InboxMessage message)
            messageRenderer.SetData(message);
    }

    void ButtonAction(string decision)
    {
        if (messageRenderer.messageType is MESSAGE_EVENT_MAP_VISIT or MESSAGE_ANNOUNCEMENT
            && messageRenderer.GenerateButtonAction(decision)["url"] is not "" and var url)
            GUIUtils.OpenURL(url);
        Close();
    }

    /// <summary>The message that the popup displays, with the sender's name as the popup's title.</summary>
    sealed class Message : ServerMessageItem
    {
        public Message() => (bodyText.FontSize, bodyText.Anchor) = (27, Anchor.Center);

        public TextLocalization Sender => senderText;

        public SceneObject[] Build(Action answer) =>
        [
            new("Message", new Box(120, 120)) { this, iconImage },
            new("Body", Box.Top()) { bodyText },
            Kit.Paragraph(dateText, 18),
            moreButton = PopupFrame.Buttons(Kit.Button("green", buttonText, new(answer))),
        ];
    }
}
