namespace Pellorin.Ui;

/// <summary>Clicks at once, and after a moment again and again while it is held, soon faster.</summary>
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

    /// <summary>Seconds between two steps.</summary>
    public float clockLength { get; init; } = 0.25f;

    /// <summary>Steps without a click after the first one.</summary>
    public int startingClockDelay { get; init; } = 3;

    /// <summary>From this step on it clicks three times as fast.</summary>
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

    /// <summary>Nobody tells a hidden button that the finger is gone.</summary>
    protected override void OnDeactivated() => Release();

    void CheckButtonDown()
    {
        if (!buttonDown)
            return;
        if (comboCounter == 0 || comboCounter > startingClockDelay)
            onClick.Raise(handler => handler(this));
        if (buttonDown) // the click may have ended it
            Delay(CheckButtonDown, ++comboCounter < speedupClock ? clockLength : clockLength / 3);
    }

    void Release()
    {
        buttonDown = false;
        comboCounter = 0;
        CancelDelay(CheckButtonDown);
    }
}
