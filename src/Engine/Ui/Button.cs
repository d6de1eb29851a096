namespace Pellorin.Engine;

/// <summary>A control that calls its listeners when the user clicks anywhere in its box.</summary>
public class Button : Control, IPointerClick
{
    Action? clicked;

    public Button(Action? onClick = null) => clicked = onClick;

    public event Action? Clicked
    {
        add => clicked += value;
        remove => clicked -= value;
    }

    /// <summary>Whether the second click of a double click also triggers this button, for example to page quickly through a text.</summary>
    /// <remarks>
    /// On all other buttons, a double click counts as a single one. If another button of this type has replaced this one before the finger
    /// is lifted, that button gets the click.
    /// </remarks>
    public bool AllowsQuickClicks { get; set; }

    /// <summary>Whether an unintended click on this button does no harm, because it only continues a conversation, for example.</summary>
    /// <remarks>
    /// A click directly after a change on the screen is ignored. On other buttons, the user must then pause before the next click works.
    /// </remarks>
    public bool IsHarmless { get; set; }

    /// <summary>Whether an unintended click on this button costs something valuable that the user cannot get back.</summary>
    /// <remarks>After an ignored click, the user must then pause longer than on other buttons before the next click works.</remarks>
    public bool IsCostly { get; set; }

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
