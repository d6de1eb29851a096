namespace Pellorin.Buildings;

/// <summary>A card that the tutorial can hold back, or point at.</summary>
public abstract class MenuItemRenderer : BaseItemRenderer
{
    protected MenuBuildingTrainingListener focusListener { get; } = new();

    public override bool intractable => !TrainingManager.IsLocked || focusListener.arrowExists;
}
