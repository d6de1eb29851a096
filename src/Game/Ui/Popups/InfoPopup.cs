namespace Pellorin.Ui;

/// <summary>Explains something. It is opened with the word that its texts' keys begin with.</summary>
public sealed class InfoPopup : BasePopup
{
    readonly TextLocalization title = new();
    readonly TextLocalization message = new();
    readonly Button okButton = new();

    protected override bool overlayAlwaysEnabled => true;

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
