namespace Pellorin.Ui;

/// <summary>Makes the player click a button twice before gems are spent.</summary>
/// <remarks>After the first click, the button shows a message and pulses.</remarks>
/// <param name="message">The object that is visible while the button waits for the second click.</param>
/// <param name="face">
/// What the player sees of the button, which pulses. The area for clicks keeps its size, so that the second click does not miss it.
/// </param>
/// <param name="smallest">The lowest scale of the button while it pulses.</param>
public sealed class StateButton(SceneObject message, SceneObject face, float smallest = 0.7f) : Component
{
    bool firstClick, secondClick;

    /// <summary>The scale of the button while it does not pulse.</summary>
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
        // The next click spends gems, which must not happen to a player who simply continues to click.
        message.Active = SceneObject.Get<Button>()!.IsCostly = buttonActivation;
        if (buttonActivation)
        {
            PunchButton();
            return;
        }
        App.Tweens.Stop(face);
        face.Transform.LocalScale = new(gemButtonLocalScale, 1);
    }
}
