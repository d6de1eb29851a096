using Pellorin.Engine;
using Pellorin.Ui;

namespace Pellorin.Buildings;

/// <summary>Removes a decoration.</summary>
public sealed class DecorationScreen : MapElementScreen
{
    readonly Button deleteButton = new();
    readonly TextLocalization titleText = new();

    public static SceneObject Build()
    {
        var screen = new DecorationScreen();
        screen.deleteButton.Clicked += screen.Delete;
        return ScreenFrame.Sheet(screen, Kit.Paragraph(screen.titleText), Kit.Button("red", new("remove_popup_button_label"), screen.deleteButton));
    }

    public override void RefershElements() => titleText.SetText(true, "confirmButton_removableObjectView", []);

    /// <summary>Once: while the screen slides out, nothing is left to remove.</summary>
    void Delete()
    {
        if (opened && building.Alive() is { } decoration && decoration.DestroyBuilding())
            _navigator.Pop(quick: false);
    }
}
