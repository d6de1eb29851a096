namespace Pellorin.Ui;

/// <summary>The data of a list row that is displayed as a button.</summary>
/// <param name="text">The text key of the button.</param>
public sealed record BaseButtonData(string text);

/// <summary>A list row that is a button with a text.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public sealed class BaseButtonRenderer : BaseItemRenderer
{
    readonly TextLocalization text = new();

    public static SceneObject Build()
    {
        var row = new BaseButtonRenderer();
        return Kit.ButtonRow(row, "green", row.text);
    }

    public override void SetData(object data) => text.SetText(true, ((BaseButtonData)data).text);
}
