namespace Pellorin.Ui;

/// <summary>A button in the menu that opens beside a list row.</summary>
/// <remarks>If the action of the button is not possible, its text is semi-transparent, but the button still reacts to clicks.</remarks>
public sealed class ListButtonRenderer : BaseItemRenderer
{
    readonly TextLocalization textLocalization = new();

    public static SceneObject Build()
    {
        var row = new ListButtonRenderer();
        return Kit.ButtonRow(row, "blue", row.textLocalization);
    }

    public override void SetData(object data)
    {
        var button = (ListButtonData)data;
        var parts = button.type is ListButtonData.Type.removeFriend or ListButtonData.Type.kickFromTribe;
        Get<Picture>()!.Sprite = Kit.Sprite(parts ? "button-red" : "button-blue");
        textLocalization.SetText(true, "button_text_" + button.type);
        textLocalization.Get<Label>()!.Alpha = button.active ? 1 : 0.5f;
    }
}
