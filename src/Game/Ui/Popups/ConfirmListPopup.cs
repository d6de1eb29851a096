namespace Pellorin.Ui;

/// <summary>A popup with a question and a list of possible answers.</summary>
/// <remarks>
/// The accept event returns the player's choice in the payload: "selectedIndex" is the index, "selectedItem" the text key.
/// </remarks>
public sealed class ConfirmListPopup : BaseConfirmPopup
{
    readonly TextLocalization titleText = new();
    readonly TextLocalization messageText = new();
    readonly ListUI list = new(ConfirmListItemRenderer.Build);

    string? titleString = "";
    string? messageString = "";
    object[] messageArgs = [];

    public bool closedWhenAccept { get; init; } = true;

    /// <summary>The image above the message, or null for a popup without an image.</summary>
    /// <remarks>The image is hidden if the popup is opened with "hasPicture" set to false.</remarks>
    public SceneObject? picture { get; init; }

    public static SceneObject Build() => Build(new());

    public static SceneObject Build(ConfirmListPopup popup) => PopupFrame.Build(popup, popup.titleText,
    [
        .. popup.picture is { } picture ? [picture] : Array.Empty<SceneObject>(), Kit.Paragraph(popup.messageText),
        new("Answers", Box.Top()) { new Grid(420, 76) { Columns = 1, Spacing = new(12), Align = Anchor.Top }, popup.list },
        PopupFrame.CloseButton(popup.cancelButton = new()),
    ]);

    public override void Open(object? data)
    {
        base.Open(data);
        titleString = Read("title", titleString);
        messageString = Read("message", messageString);
        if (bundle?.TryGetValue("messageArgs", out var args) == true)
            messageArgs = args as object[] ?? [args];
        picture?.Active = bundle?.GetValueOrDefault("hasPicture") is not false;
        titleText.SetText(true, titleString, []);
        messageText.SetText(true, messageString, messageArgs);
        if (Read<List<string>>("buttons", null) is not { } buttons)
            return;
        list.data = [.. buttons];
        list.Change += List_ChangedHandler;
    }

    /// <summary>Raises the cancel event if the popup was closed without an answer.</summary>
    public override void Closed()
    {
        var closed = openings;
        base.Closed();
        if (openings != closed)
            return;
        list.Change -= List_ChangedHandler;
        CallCancelEvent();
    }

    void List_ChangedHandler(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        payload ??= [];
        payload["selectedIndex"] = args.selectedIndex;
        payload["selectedItem"] = args.selectedItem!;
        if (closedWhenAccept)
            Close();
        CallAcceptEvent(null);
    }
}
