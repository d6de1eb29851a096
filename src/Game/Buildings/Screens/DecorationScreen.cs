namespace Pellorin.Buildings;

/// <summary>The screen of a decoration, where the player can sell it.</summary>
/// <remarks>Nothing in the game opens this screen. The player sells decorations in edit mode.</remarks>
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

    /// <summary>Sells the decoration, unless the screen is already closing.</summary>
    /// <remarks>The decoration is gone by then.</remarks>
    void Delete()
    {
        if (!opened || building.Alive() is not { } decoration || !decoration.DestroyBuilding())
            return;
        // The money counter at the edge of the window is usually updated when coins have flown to it, but this screen shows no flying
        // coins.
        _player.UpdateMoneyGUI(true);
        _navigator.Pop(quick: false);
    }
}
