namespace Pellorin.Ui;

/// <summary>A button that displays a text in a badge. Nothing in the game uses it.</summary>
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
