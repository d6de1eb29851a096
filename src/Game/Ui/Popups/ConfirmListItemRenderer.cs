namespace Pellorin.Ui;

/// <summary>A button with one of the possible answers in a <see cref="ConfirmListPopup"/>.</summary>
public sealed class ConfirmListItemRenderer : BaseItemRenderer
{
    readonly TextLocalization labelText = new();

    public static SceneObject Build()
    {
        var row = new ConfirmListItemRenderer();
        return Kit.ButtonRow(row, "green", row.labelText);
    }

    /// <summary>Displays the answer with the given text key.</summary>
    /// <remarks>The first answer, which most players choose, is green, and the others are blue.</remarks>
    public override void SetData(object data)
    {
        labelText.SetText(true, data.ToString(), []);
        Get<Picture>()!.Sprite = Kit.Sprite(index == 0 ? "button-green" : "button-blue");
    }
}
