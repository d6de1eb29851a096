namespace Pellorin.Engine;

/// <summary>A control that calls its listeners when the user clicks it. Its whole box can be clicked.</summary>
public class Button : Control, IPointerClick
{
    Action? clicked;

    public Button(Action? onClick = null) => clicked = onClick;

    public event Action? Clicked
    {
        add => clicked += value;
        remove => clicked -= value;
    }

    /// <summary>
    /// Whether each of several quick clicks counts, for example to page through a text. On all other buttons, a double click counts as a
    /// single one.
    /// </summary>
    /// <remarks>If another button of this type has replaced this one before the finger is lifted, that button gets the click.</remarks>
    public bool AllowsQuickClicks { get; set; }

    /// <summary>
    /// Whether an unintended click on this button does no harm, as in a conversation. Then a user who keeps clicking need not pause before
    /// the next click counts.
    /// </summary>
    public bool IsHarmless { get; set; }

    /// <summary>Removes all listeners, including the one that was given to the constructor.</summary>
    public void ClearListeners() => clicked = null;

    /// <summary>Calls the listeners as if the user had clicked the button. Does nothing while the button is disabled.</summary>
    public void Click()
    {
        if (IsUsable)
            clicked.Raise(static listener => listener());
    }

    public virtual void OnPointerClick(PointerEvent pointer) => Click();
}
