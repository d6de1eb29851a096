namespace Pellorin.Buildings;

/// <summary>The screen of a decoration, where the player can sell it.</summary>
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

    /// <summary>Sells the decoration. Does nothing while the screen is closing, because the decoration is gone by then.</summary>
    void Delete()
    {
        if (!opened || building.Alive() is not { } decoration || !decoration.DestroyBuilding())
            return;
        _player.UpdateMoneyGUI(true); // No coins fly to the money counter here, which would otherwise update it.
        _navigator.Pop(quick: false);
    }
}
