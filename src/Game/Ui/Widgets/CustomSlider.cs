namespace Pellorin.Ui;

/// <summary>A slider or progress bar that displays its value as text.</summary>
public class CustomSlider : Slider
{
    public enum labelFormat { Normal, Ratio, Time, Percentage }

    public Label? label { get; set; }

    /// <summary>The filled part of the bar, which grows with the value.</summary>
    public SceneObject? rectFill
    {
        get => Fill;
        set => Fill = value;
    }

    /// <summary>Whether the text displays the remaining amount, which is the maximum minus the value.</summary>
    /// <remarks>Applies only to the formats Normal and Time.</remarks>
    public bool reverseMode { get; set; }

    public labelFormat format { get; set; }

    /// <summary>Whether the value is rounded down before the remaining amount is calculated from it.</summary>
    /// <remarks>The text displays whole numbers, except for the remaining amount in the format Normal.</remarks>
    public bool roundNum { get; set; } = true;

    /// <summary>Whether a time or a remaining amount is displayed with the digits of the player's language.</summary>
    /// <remarks>All other values always use these digits.</remarks>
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
            labelFormat.Ratio => $"{Kit.Grouped((int)shown)} / {Kit.Grouped((int)Max)}",
            labelFormat.Time => Toolbox.ConvertToTimeFormat((long)(reverseMode ? left : shown)),
            labelFormat.Percentage => Kit.Number((int)shown) + "%",
            _ => reverseMode ? left.ToString() : Kit.Grouped((int)shown),
        }, persian);
    }

    protected override void OnStarted() => Changed += OnValueChanged;

    protected override void OnActivated()
    {
        base.OnActivated();
        OnValueChanged(Value);
    }
}
