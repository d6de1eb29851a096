namespace Pellorin.Engine;

/// <summary>A switch that each click turns on or off.</summary>
public class Toggle : Control, IPointerClick
{
    bool isOn;

    public event Action<bool>? Changed;

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value)
                return;
            isOn = value;
            Show();
            Changed.Raise(listener => listener(isOn));
        }
    }

    /// <summary>
    /// The object that is visible only while the toggle is on, such as a check mark. By default, this is the child object "Mark".
    /// </summary>
    public SceneObject? Mark
    {
        get => field.Alive() ?? SceneObject?.Find("Mark");
        set;
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsUsable)
            IsOn = !IsOn;
    }

    protected internal override void OnActivated() => Show();

    void Show()
    {
        if (Mark is { } mark)
            mark.Active = isOn;
    }
}
