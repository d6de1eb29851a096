namespace Pellorin.Ui;

/// <summary>
/// A question with a list of answers. The chosen one is in the payload that comes with the accept event: its number as
/// "selectedIndex", its key as "selectedItem".
/// </summary>
public sealed class ConfirmListPopup : BaseConfirmPopup
{
    readonly TextLocalization titleText = new();
    readonly TextLocalization messageText = new();
    readonly ListUI list = new(ConfirmListItemRenderer.Build);

    string? titleString = "";
    string? messageString = "";
    object[] messageArgs = [];

    public bool closedWhenAccept { get; init; } = true;

    /// <summary>Stands above the message, unless the bundle's "hasPicture" is false.</summary>
    public SceneObject? picture { get; init; }

    public static SceneObject Build() => Build(new());

    public static SceneObject Build(ConfirmListPopup popup) => PopupFrame.Build(popup, popup.titleText,
    [
        .. popup.picture is { } picture ? [picture] : Array.Empty<SceneObject>(), Kit.Paragraph(popup.messageText),
        new("Answers", Box.Top()) { new Grid(420, 76) { Columns = 1, Spacing = new(12), Align = Anchor.Top }, popup.list },
        PopupFrame.Cross(popup.cancelButton = new()),
    ]);

    public override void Open(object? data)
    {
        base.Open(data);
        titleString = Read("title", titleString);
        messageString = Read("message", messageString);
        if (bundle?.TryGetValue("messageArgs", out var args) == true)
            messageArgs = args as object[] ?? [args];
        picture?.Active = bundle?.GetValueOrDefault("hasPicture") is not false;
        cancelButton?.SceneObject.Active = true; // whoever wants none hides it after the opening
        titleText.SetText(true, titleString, []);
        messageText.SetText(true, messageString, messageArgs);
        if (Read<List<string>>("buttons", null) is not { } buttons)
            return;
        list.data = [.. buttons];
        list.Change += List_ChangedHandler;
    }

    /// <summary>Closed without an answer counts as cancelled, whatever closed it.</summary>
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
