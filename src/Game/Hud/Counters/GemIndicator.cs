namespace Pellorin.Hud;

/// <summary>The counter at the top of the window that shows how many gems the player has.</summary>
/// <remarks>The counter pulses while a purchase is in progress.</remarks>
public sealed class GemIndicator : GemCounter
{
    /// <summary>Whether a purchase is in progress, during which the counter pulses and cannot be clicked.</summary>
    /// <remarks>This prevents the player from buying something else until the purchase is finished.</remarks>
    public bool waiting
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            var canvasGroup = Get<CanvasGroup>()!;
            canvasGroup.Interactable = !value;
            canvasGroup.Alpha = value ? 0 : 1;
            App.Tweens.Stop(SceneObject);
            if (value)
                App.Tweens.Value(SceneObject, 0, 1, alpha => canvasGroup.Alpha = alpha, ease: Ease.InOutSine, loop: Loop.PingPong);
        }
    }

    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        Follow();
        _trainingManager.OnLevelupEnds += () => CheckSale().LogFailure(this);
    }

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        await _purchaseManager.WaitForPacksInitialization;
        await CheckSale();
    }

    protected override void OnButtonClick()
    {
        if (HasStore && !TrainingManager.IsLocked)
            _navigator.Push(Navigator.ScreenType.purchase, new ScreenArgs(SceneObject.Name));
    }
}
