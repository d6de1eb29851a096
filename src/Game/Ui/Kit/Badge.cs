namespace Pellorin.Ui;

/// <summary>Says how many things wait behind a button or tab.</summary>
public sealed class Badge : Widget
{
    const int Most = 99;

    internal TextLocalization text { get; } = new();

    public int Number
    {
        get;
        set
        {
            field = value;
            text.SetText(false, value > Most ? $"{Most}+" : Kit.Number(value));
            SceneObject.Active = value > 0;
        }
    }
}
