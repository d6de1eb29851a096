/*
 * Screen pushes and pops schedule one shared update, which runs after Navigator.appearTime and
 * reads the navigator's last screen type only then.
 */
namespace Pellorin.Ui;

/// <summary>Hides the buttons in the upper left corner of the window while the quest screen is open.</summary>
public sealed class UpLeftButtonsActivator : DravelObject
{
    public void UpdateHUDButtonState() => SceneObject.Active = _navigator.GetLastScreenType() != Navigator.ScreenType.quest;

    protected override Task OnCreated()
    {
        _navigator.OnPush += Navigator_OnPushHandler;
        _navigator.OnPop += Navigator_OnPopHandler;
        return base.OnCreated();
    }

    void Navigator_OnPushHandler(Navigator sender, ScreenEvent.Args args)
    {
        CancelDelay(UpdateHUDButtonState);
        // Pushing any other screen only cancels a waiting update, so the buttons stay as they are.
        if (args.type == Navigator.ScreenType.quest)
            Delay(UpdateHUDButtonState, Navigator.appearTime);
    }

    void Navigator_OnPopHandler(Navigator sender, ScreenEvent.Args args)
    {
        // Restarts the wait, so several quick pops cause a single update.
        CancelDelay(UpdateHUDButtonState);
        Delay(UpdateHUDButtonState, Navigator.appearTime);
    }
}
