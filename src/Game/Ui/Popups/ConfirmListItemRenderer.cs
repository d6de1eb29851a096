using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>One answer in a <see cref="ConfirmListPopup"/>.</summary>
public sealed class ConfirmListItemRenderer : BaseItemRenderer
{
    readonly TextLocalization labelText = new();

    public static SceneObject Build()
    {
        var row = new ConfirmListItemRenderer();
        return new("Answer", Box.Fill())
        {
            row,
            Kit.Picture("button-green"),
            new Button(), // gives way under the finger
            new SceneObject("Text", Box.Fill(new(18, 4, 18, 14))) { Kit.Caption(27), row.labelText },
        };
    }

    /// <summary>The first answer is the one that most people want.</summary>
    public override void SetData(object data)
    {
        labelText.SetText(true, data.ToString(), []);
        Get<Picture>()!.Sprite = Kit.Sprite(index == 0 ? "button-green" : "button-blue");
    }
}
