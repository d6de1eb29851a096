namespace Pellorin.Ui;

/// <summary>A popup that explains a part of the game to the player.</summary>
/// <remarks>
/// The data with which it is opened is the prefix of its text keys: "x" displays "x_info_popup_title" and "x_info_popup_message".
/// </remarks>
public sealed class InfoPopup : BasePopup
{
    readonly TextLocalization title = new();
    readonly TextLocalization message = new();
    readonly Button okButton = new();

    public static SceneObject Build()
    {
        var popup = new InfoPopup();
        return PopupFrame.Build(popup, popup.title,
            Kit.Paragraph(popup.message),
            PopupFrame.Buttons(Kit.Button("green", new("ok_button"), popup.okButton)));
    }

    public override void Open(object? data)
    {
        base.Open(null);
        title.SetText(true, data + "_info_popup_title", []);
        message.SetText(true, data + "_info_popup_message", []);
    }

    protected override void OnStarted() => okButton.Clicked += Close;
}
