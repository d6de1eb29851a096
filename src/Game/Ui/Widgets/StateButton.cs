namespace Pellorin.Ui;

/// <summary>Makes a gem button ask twice: after the first click it says so and pulses.</summary>
/// <param name="message">Shown while it asks.</param>
/// <param name="face">What stands on the button. Only that pulses, or the second click could miss.</param>
/// <param name="smallest">How small that gets.</param>
public sealed class StateButton(SceneObject message, SceneObject face, float smallest = 0.7f) : Component
{
    bool firstClick, secondClick;

    /// <summary>Its size at rest, set by the owner.</summary>
    public Vector2 gemButtonLocalScale { get; set; } = Vector2.One;

    public bool buttonActivation
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Show();
        }
    }

    public void OnGemButtonClicked(bool buttonState)
    {
        if (buttonState != buttonActivation)
            Show();
    }

    public void PunchButton()
    {
        if (buttonActivation)
            App.Tweens.Scale(face, new(smallest, smallest, 1), 0.4f, Ease.InOutSine, loop: Loop.PingPong);
    }

    public void SwitchClick()
    {
        if (!secondClick)
            (firstClick, secondClick) = (!firstClick, firstClick);
    }

    public void SetToNoneClick() => firstClick = secondClick = false;

    public bool IsSecondClick() => secondClick;

    void Show()
    {
        message.Active = buttonActivation;
        if (buttonActivation)
        {
            PunchButton();
            return;
        }
        App.Tweens.Stop(face);
        face.Transform.LocalScale = new(gemButtonLocalScale, 1);
    }
}
