namespace Pellorin.Ui;

/// <summary>A number on a button or tab that shows how many items wait there, such as unread messages. It is hidden at 0.</summary>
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
