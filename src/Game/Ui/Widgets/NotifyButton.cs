namespace Pellorin.Ui;

/// <summary>A button that displays a text in a badge.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public sealed class NotifyButton : Button
{
    public Label? NotifyText { get; set; }

    public string? NotifyMessage
    {
        get => NotifyText?.Text;
        set => NotifyText?.Text = value ?? "";
    }

    public bool NotifyVisible
    {
        get => NotifyText?.SceneObject.Active == true;
        set => NotifyText?.SceneObject.Active = value;
    }
}
