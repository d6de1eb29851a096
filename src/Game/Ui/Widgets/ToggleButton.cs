namespace Pellorin.Ui;

/// <summary>A switch that shows its state by a picture, a word, or both.</summary>
public class ToggleButton : Toggle
{
    public Picture? icon { get; set; }
    public Sprite? onSprite { get; set; }
    public Sprite? offSprite { get; set; }
    public TextLocalization? text { get; set; }

    /// <summary>The words are keys; before the texts are loaded they show as they stand.</summary>
    public string? onString { get; set; } = "On";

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
