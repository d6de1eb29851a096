namespace Pellorin.Engine;

/// <summary>A switch that a click turns on and off.</summary>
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

    /// <summary>Shown only while the toggle is on; without a word, the child "Mark".</summary>
    public SceneObject? Mark
    {
        get => field.Alive() ?? SceneObject?.Find("Mark");
        set;
    }

    public void ClearListeners() => Changed = null;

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
