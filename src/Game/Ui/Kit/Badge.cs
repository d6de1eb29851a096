namespace Pellorin.Ui;

/// <summary>A badge on a button or tab that displays how many new entries the player finds there, such as unread messages.</summary>
/// <remarks>The badge is hidden while the number is 0.</remarks>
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
