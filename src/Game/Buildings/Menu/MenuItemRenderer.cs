namespace Pellorin.Buildings;

/// <summary>
/// A card in the build menu. While the tutorial restricts the player, only the card that the tutorial points at reacts to touches.
/// </summary>
public abstract class MenuItemRenderer : BaseItemRenderer
{
    protected MenuBuildingTrainingListener focusListener { get; } = new();

    public override bool intractable => !TrainingManager.IsLocked || focusListener.arrowExists;
}
