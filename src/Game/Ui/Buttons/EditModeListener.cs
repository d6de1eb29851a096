namespace Pellorin.Ui;

/// <summary>Hides the given objects while the player rearranges the buildings of the city.</summary>
public sealed class EditModeListener(params SceneObject[] target) : LoadingStateHandler
{
    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        Building.OnEditModeChange += Building_OnEditModeChangeHandler;
    }

    protected override void OnDestroyed() => Building.OnEditModeChange -= Building_OnEditModeChangeHandler;

    void Building_OnEditModeChangeHandler(BuildingEvent.EditModeEventArgs args)
    {
        foreach (var thing in target)
            thing.Active = !args.editMode;
    }
}
