namespace Pellorin.Ui;

/// <param name="text">A key.</param>
public sealed record BaseButtonData(string text);

/// <summary>A row that is a button with a text. Nothing in the game uses it.</summary>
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
