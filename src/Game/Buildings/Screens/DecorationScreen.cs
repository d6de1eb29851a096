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
        return ScreenFrame.Sheet(screen, Kit.Paragraph(screen.titleText), Kit.Button("red", new("sell"), screen.deleteButton));
    }

    public override void RefershElements() => titleText.SetText(true, "confirmButton_removableObjectView", []);

    /// <summary>Once: while the screen slides out, nothing is left to remove.</summary>
    void Delete()
    {
        if (!opened || building.Alive() is not { } decoration || !decoration.DestroyBuilding())
            return;
        _player.UpdateMoneyGUI(true); // nothing flies there
        _navigator.Pop(quick: false);
    }
}
