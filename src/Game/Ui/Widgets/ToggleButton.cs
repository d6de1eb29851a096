namespace Pellorin.Ui;

/// <summary>A switch that displays its state as an image, a text, or both.</summary>
public class ToggleButton : Toggle
{
    public Picture? icon { get; set; }
    public Sprite? onSprite { get; set; }
    public Sprite? offSprite { get; set; }
    public TextLocalization? text { get; set; }

    /// <summary>The key of the text that is displayed in the state "on".</summary>
    /// <remarks>The key itself is displayed until the texts are loaded.</remarks>
    public string? onString { get; set; } = "On";

    /// <summary>The key of the text that is displayed in the state "off".</summary>
    /// <remarks>The key itself is displayed until the texts are loaded.</remarks>
    public string? offString { get; set; } = "Off";

    public bool isOn
    {
        get => IsOn;
        set => IsOn = value;
    }

    public void OnValueChangedHandler(bool isOn)
    {
        if (icon != null && onSprite != null && offSprite != null)
            icon.Sprite = isOn ? onSprite : offSprite;
        if ((isOn ? onString : offString) is { } word)
            text?.SetText(Localization.instance != null, word);
    }

    protected override void OnStarted()
    {
        Changed += OnValueChangedHandler;
        OnValueChangedHandler(isOn);
    }
}
