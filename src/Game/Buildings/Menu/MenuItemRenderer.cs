namespace Pellorin.Buildings;

/// <summary>The base class for cards in the build menu.</summary>
/// <remarks>While the tutorial restricts the player, only the card that the tutorial points at reacts to touches.</remarks>
public abstract class MenuItemRenderer : BaseItemRenderer
{
    // The arrow is lower than usual, because the list would cut off its top above the cards in the first row.
    protected MenuBuildingTrainingListener focusListener { get; } = new() { arrowLoacalPosition = new(0, -30, 0) };

    public override bool intractable => !TrainingManager.IsLocked || focusListener.arrowExists;
}
