namespace Pellorin.Ui;

/// <summary>A popup with a question and two buttons, which are "yes" and "no" by default.</summary>
/// <remarks>The title and the message are given as text keys.</remarks>
public class SimpleConfirmPopup : BaseConfirmPopup
{
    protected TextLocalization titleText { get; } = new();
    protected TextLocalization messageText { get; } = new();
    protected TextLocalization acceptText { get; } = new("yes_button");
    protected TextLocalization cancelText { get; } = new("no_button");

    protected string? titleString { get; set; } = "";
    protected string? messageString { get; set; } = "";
    protected object[]? messageArgs { get; set; }

    /// <summary>Builds a popup with a question, the given additional parts, and two buttons for the answer.</summary>
    public static SceneObject Build(SimpleConfirmPopup popup, params SceneObject[] parts) => PopupFrame.Build(popup, popup.titleText,
    [
        Kit.Paragraph(popup.messageText), .. parts,
        PopupFrame.Buttons(
            Kit.Button("red", popup.cancelText, popup.cancelButton = new()),
            Kit.Button("green", popup.acceptText, popup.acceptButton = new())),
    ]);

    public override void Open(object? data)
    {
        base.Open(data);
        titleString = Read("title", titleString);
        messageString = Read("message", messageString);
        messageArgs = Read("message_args", messageArgs);
        titleText.SetText(true, titleString, []);
        messageText.SetText(true, messageString, messageArgs ?? []);
    }
}
