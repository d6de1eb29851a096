namespace Pellorin.Ui;

/// <summary>A slider, or a bar, that writes its value.</summary>
public class CustomSlider : Slider
{
    public enum labelFormat { Normal, Ratio, Time, Percentage }

    public Label? label { get; set; }

    /// <summary>What grows with the value.</summary>
    public SceneObject? rectFill
    {
        get => Fill;
        set => Fill = value;
    }

    /// <summary>Shows what is left.</summary>
    public bool reverseMode { get; set; }

    public labelFormat format { get; set; }

    /// <summary>Only whole numbers are written.</summary>
    public bool roundNum { get; set; } = true;

    /// <summary>In the digits of the language.</summary>
    public bool persian { get; set; } = true;

    public float value
    {
        get => Value;
        set => Value = value;
    }

    public void OnValueChanged(float newValue)
    {
        if (label == null)
            return;
        var shown = roundNum ? MathF.Floor(newValue) : newValue;
        var left = Max - shown;
        label.ShowNumbers(format switch
        {
            labelFormat.Ratio => Kit.Ratio((int)shown, (int)Max),
            labelFormat.Time => Toolbox.ConvertToTimeFormat((long)(reverseMode ? left : shown)),
            labelFormat.Percentage => Kit.Percent((int)shown),
            _ => Kit.Number((int)(reverseMode ? left : shown)),
        }, persian);
    }

    protected override void OnStarted() => Changed += OnValueChanged;

    protected override void OnActivated()
    {
        base.OnActivated();
        OnValueChanged(Value);
    }
}
