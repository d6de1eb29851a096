namespace Pellorin.Ui;

/// <summary>Opens a screen, a popup or a toast when the button on the same object is clicked.</summary>
/// <remarks>If several of them are set, only the first opens, in this order.</remarks>
public sealed class ButtonListener : DravelObject
{
    public Navigator.ScreenType screenType { get; init; }
    public PopupManager.PopupType popupType { get; init; }
    public ToastManager.Type toastType { get; init; }

    /// <summary>Whether the tutorial currently prevents clicks on this button.</summary>
    /// <remarks>A button to which the tutorial points with an arrow stays usable.</remarks>
    bool isLocked => TrainingManager2.instance is { locked: true }
        && SceneObject.GetInChildren<ButtonTrainingListener>() is not { arrowExists: true };

    protected override void OnStarted() => Get<Button>()!.Clicked += Button_ClickedHandler;

    void Button_ClickedHandler()
    {
        if (isLocked)
            return;
        if (screenType != Navigator.ScreenType.none)
            _navigator.Push(screenType);
        else if (popupType != PopupManager.PopupType.none)
            _popupManager.Add(popupType);
        else if (toastType != ToastManager.Type.none)
            _toastManager.AddToQueue(new(toastType, null, null));
    }
}
