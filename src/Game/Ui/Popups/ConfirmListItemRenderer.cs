namespace Pellorin.Ui;

/// <summary>One answer in a <see cref="ConfirmListPopup"/>.</summary>
public sealed class ConfirmListItemRenderer : BaseItemRenderer
{
    readonly TextLocalization labelText = new();

    public static SceneObject Build()
    {
        var row = new ConfirmListItemRenderer();
        return Kit.ButtonRow(row, "green", row.labelText);
    }

    /// <summary>The first answer is the one that most people want.</summary>
    public override void SetData(object data)
    {
        labelText.SetText(true, data.ToString(), []);
        Get<Picture>()!.Sprite = Kit.Sprite(index == 0 ? "button-green" : "button-blue");
    }
}
