namespace Pellorin.Engine;

/// <summary>Calls its listeners when it is clicked. Its area is its box.</summary>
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
    /// Each press counts, however soon it comes: for the next such button, if that has taken this one's place before the finger lets
    /// go. Of any other button a double click is one click.
    /// </summary>
    public bool IsForQuickSteps { get; set; }

    /// <summary>A press too many costs nothing, as in a talk: people who hammer on need not stop before one counts.</summary>
    public bool IsHarmless { get; set; }

    /// <summary>Removes all listeners, also the first one.</summary>
    public void ClearListeners() => clicked = null;

    /// <summary>Does what a click does, if the button can be used.</summary>
    public void Click()
    {
        if (IsUsable)
            clicked.Raise(static listener => listener());
    }

    public virtual void OnPointerClick(PointerEvent pointer) => Click();
}
