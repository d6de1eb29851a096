/*
 * Shows a building's name and leads to its description: SetBuilding stores the building and fills
 * the title through SetType, and a click on the info button opens the buildinginfo screen for the
 * stored building.
 */
namespace Pellorin.Ui;

/// <summary>The header of a building's screen, with the building's name and a button that opens its description.</summary>
public sealed class BuildingHeader : DravelObject
{
    MapElement.Type _type;
    Building? _building;

    public Button infoButton { get; } = new();
    public TextLocalization titleText { get; } = new();

    public void SetBuilding(Building building)
    {
        _building = building;
        SetType(building.type);
        infoButton.SceneObject.Active = !TrainingManager.IsLocked && building.assetRules is { hasInfo: true };
    }

    public void SetType(MapElement.Type type)
    {
        _type = type;
        titleText.SetText(true, _type.ToString(), []);
    }

    public void OnClicked()
    {
        _building.Alive()?.DeSelect();
        _navigator.Push(Navigator.ScreenType.buildinginfo, new(_building, null));
    }

    protected override void OnStarted() => infoButton.Clicked += () =>
    {
        // Checked again at the click, because the training lock can change after SetBuilding has
        // decided whether to show the button.
        if (!TrainingManager.IsLocked)
            OnClicked();
    };
}
