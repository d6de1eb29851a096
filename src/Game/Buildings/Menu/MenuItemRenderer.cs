namespace Pellorin.Buildings;

/// <summary>The base class for cards in the build menu.</summary>
/// <remarks>While the tutorial restricts the player, only the card that the tutorial points at reacts to touches.</remarks>
public abstract class MenuItemRenderer : BaseItemRenderer
{
    protected MenuBuildingTrainingListener focusListener { get; } = new();

    public override bool intractable => !TrainingManager.IsLocked || focusListener.arrowExists;
}
