namespace Pellorin.Ui;

/// <summary>Hides the button on the same object at first, and fades it in after a delay.</summary>
/// <remarks>The delay makes players read the text before they click.</remarks>
public sealed class FadeInButton : Component
{
    Button? button;
    Picture? buttonImage;
    int delayDuration = 2;

    public float alpha
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            buttonImage?.Alpha = Math.Clamp(value, 0, 1);
        }
    } = 1;

    /// <summary>Hides the button, and fades it in after a delay that the game rules define.</summary>
    /// <param name="data">Not used. It allows this method to handle events that have an argument.</param>
    public void ShowAfterDelay(object? data)
    {
        SceneObject.Active = false;
        CancelDelay(FadeInCancelButton);
        Delay(FadeInCancelButton, delayDuration);
    }

    public void AddListener(Action action) => (button ??= Get<Button>())?.Clicked += action;

    public void UpdateAlpha(float newValue) => alpha = newValue;

    protected override Task OnCreated()
    {
        buttonImage = Get<Picture>();
        try
        {
            delayDuration = int.Parse(ScriptEngine.instance!.GetConstant("FADE_IN_BUTTON_APPEARANCE_DELAY_TIME"));
        }
        catch (Exception error)
        {
            Core.Qeltlogger.LogError("An error ocurred while trying to get rate us close button appearance delay time. Error message:"
                + error.Message);
        }
        return base.OnCreated();
    }

    void FadeInCancelButton()
    {
        SceneObject.Active = true;
        alpha = 0;
        App.Tweens.Value(SceneObject, 0, 1, UpdateAlpha, 0.3f);
    }
}
