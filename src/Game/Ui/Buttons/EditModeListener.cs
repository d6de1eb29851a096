namespace Pellorin.Ui;

/// <summary>Hides things while buildings are being moved about.</summary>
/// <param name="target">What it hides. It must not stand on one of them.</param>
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
