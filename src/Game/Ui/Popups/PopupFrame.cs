using System.Numerics;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>
/// What all popups look like: the scene dimmed, a sheet of paper as high as its parts, and a ribbon with the title.
/// </summary>
public static class PopupFrame
{
    const float Ribbon = 84;

    /// <summary>Around the parts. The ribbon hangs into the paper.</summary>
    static readonly Edges margins = new(56, 48, 56, 50), marginsBelowRibbon = margins with { Top = 68 };

    /// <param name="popup">The component that drives it.</param>
    /// <param name="title">A popup without a title has no ribbon.</param>
    /// <param name="parts">From top to bottom.</param>
    public static SceneObject Build(BasePopup popup, TextLocalization? title, params SceneObject[] parts)
    {
        popup.overlay = new() { PressedScale = 1, DisabledColor = Color.White };
        var column = new Column { Padding = margins, Spacing = 32, Align = Anchor.Top };
        popup.content = new("Content", new Box(740)) { Kit.Picture("panel"), column };
        if (title != null)
            popup.content.Add(Banner(title, column));
        foreach (var part in parts)
            popup.content.Add(part);
        return new(popup.GetType().Name, Box.Fill())
        {
            popup,
            new SceneObject("Overlay", Box.Fill()) { new PopupBlure(), popup.overlay },
            popup.content,
        };
    }

    /// <summary>Buttons side by side.</summary>
    public static SceneObject Buttons(params SceneObject[] buttons)
    {
        var row = new SceneObject("Buttons", Box.Top()) { new Row { Spacing = 24, Align = Anchor.Center } };
        foreach (var button in buttons)
            row.Add(button);
        return row;
    }

    /// <summary>The round button in the corner that closes the popup.</summary>
    public static SceneObject Cross(Button button) =>
        new("Close", new Box(64, 64) { Floats = true, AnchorMin = Vector2.One, AnchorMax = Vector2.One, AnchoredPosition = new(-18, -22) })
        {
            Kit.Picture("close"),
            button,
        };

    static SceneObject Banner(TextLocalization title, Column column)
    {
        var text = Kit.Caption(32);
        return new("Ribbon", new Box(540, Ribbon) { Floats = true, AnchorMin = new(0.5f, 1), AnchorMax = new(0.5f, 1) })
        {
            new TitleRibbon(text, column) { Sprite = Kit.Sprite("ribbon") },
            new SceneObject("Title", Box.Fill(new(70, 6, 70, 18))) { text, title },
        };
    }

    /// <summary>Shows, and makes room for itself, only behind a text: some popups have a title now and then.</summary>
    sealed class TitleRibbon(Label text, Column column) : Picture, ILateFrameHook
    {
        public void OnLateFrame() => column.Padding = text.Text == "" ? margins : marginsBelowRibbon;

        protected override void Draw(Painter painter, in Matrix3x2 placement, in Color color)
        {
            if (text.Text != "")
                base.Draw(painter, placement, color);
        }
    }
}
