namespace Pellorin.Ui;

/// <summary>Opens a screen, a popup or a toast when the button beside it is clicked: the first of them that is given.</summary>
public sealed class ButtonListener : DravelObject
{
    public Navigator.ScreenType screenType { get; init; }
    public PopupManager.PopupType popupType { get; init; }
    public ToastManager.Type toastType { get; init; }

    /// <summary>The tutorial holds it back, unless it points at this very button.</summary>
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
