/*
 * Shows a message below an image that pulses while waiting is active; Build starts the pulse, and
 * each Open only updates the message.
 */
namespace Pellorin.Ui;

/// <summary>A popup that asks the player to wait, and stays open until the caller or the Back key closes it.</summary>
public sealed class WaitingPopup : BasePopup
{
    readonly TextLocalization messageText = new();
    readonly SceneObject waitingImage = new("Waiting", new Box(198, 130)) { Kit.Picture("logo-planet") };
    string? messageString = "";

    public static SceneObject Build()
    {
        var popup = new WaitingPopup();
        popup.SetActiveWaiting(true);
        return PopupFrame.Build(popup, null, popup.waitingImage, Kit.Paragraph(popup.messageText));
    }

    public override void Open(object? data)
    {
        base.Open(data);
        // Without a new message, the previous one serves as the default and stays.
        messageString = Read("message", messageString);
        messageText.SetText(true, messageString, []);
    }

    public void SetActiveWaiting(bool active)
    {
        // Stop the old pulse and return to full size first, so that repeated calls neither stack
        // animations nor start from a shrunken image.
        App.Tweens.Stop(waitingImage);
        waitingImage.Active = active;
        waitingImage.Transform.LocalScale = Vector3.One;
        if (active)
            App.Tweens.Scale(waitingImage, new(0.8f, 0.8f, 1), 0.4f, Ease.InOutSine, loop: Loop.PingPong);
    }
}
