namespace Pellorin.Ui;

/// <summary>A button that is clicked as soon as the player presses it, and then repeatedly while the player holds it.</summary>
public class RepeatButton : DravelObject, IPointerDown, IPointerUp, IPointerExit
{
    public delegate void ClickHandler(RepeatButton sender);

    int comboCounter;
    bool buttonDown;
    ClickHandler? onClick;

    public event ClickHandler? OnClick
    {
        add => Subscribers.AddOnce(ref onClick, value);
        remove => Subscribers.Remove(ref onClick, value);
    }

    /// <summary>The time in seconds between two repeated clicks while the button is held.</summary>
    public float clockLength { get; init; } = 0.25f;

    /// <summary>
    /// The number of repeated clicks that are skipped after the first click, so that a short press is only a single click.
    /// </summary>
    public int startingClockDelay { get; init; } = 3;

    /// <summary>The number of repetitions after which the clicks become three times as fast.</summary>
    /// <remarks>The clicks that are skipped at the start are included in this number.</remarks>
    public int speedupClock { get; init; } = 15;

    public bool interactable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            UpdateInteractableView(value);
        }
    } = true;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (!interactable)
            return;
        buttonDown = true;
        CheckButtonDown();
    }

    public void OnPointerUp(PointerEvent pointer) => Release();

    public void OnPointerExit(PointerEvent pointer) => Release();

    protected virtual void UpdateInteractableView(bool interactable)
    {
    }

    /// <summary>
    /// Releases the button when it is hidden, because a hidden button is not notified when the player releases the pointer.
    /// </summary>
    protected override void OnDeactivated() => Release();

    void CheckButtonDown()
    {
        if (!buttonDown)
            return;
        if (comboCounter == 0 || comboCounter > startingClockDelay)
            onClick.Raise(handler => handler(this));
        // The click handler may have released the button, for example by hiding it. Then there must be no further clicks.
        if (buttonDown)
            Delay(CheckButtonDown, ++comboCounter < speedupClock ? clockLength : clockLength / 3);
    }

    void Release()
    {
        buttonDown = false;
        comboCounter = 0;
        CancelDelay(CheckButtonDown);
    }
}
