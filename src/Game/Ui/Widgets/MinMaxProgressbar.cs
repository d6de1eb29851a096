namespace Pellorin.Ui;

/// <summary>A progress bar with an integer value between 0 and a maximum.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public class MinMaxProgressbar : Progressbar
{
    /// <summary>
    /// A small amount that compensates for rounding errors, because the bar stores its value as a fraction of the maximum.
    /// </summary>
    const float RoundingError = 0.001f;

    public int maxValue { get; set => Change(ref field, value); }

    /// <summary>Whether the text displays the value and the maximum, such as "3/10".</summary>
    public bool showRatioFormat { get; set => Change(ref field, value); }

    /// <summary>Whether the value is a time in seconds, which the text displays as minutes and seconds.</summary>
    public bool isTime { get; set => Change(ref field, value); }

    /// <summary>Whether the text displays the remaining amount, which is the maximum minus the value.</summary>
    public bool reverseLabel { get; set => Change(ref field, value); }

    public int modifiedValue
    {
        get => (int)(value * maxValue + RoundingError);
        set => this.value = maxValue == 0 ? 0 : value / (float)maxValue;
    }

    public override void updateLabel()
    {
        var number = reverseLabel ? maxValue - modifiedValue : modifiedValue;
        Write(showRatioFormat ? $"{Format(modifiedValue)}/{Format(maxValue)}"
            : isTime ? $"{number / 60:00}m:{number % 60:00}s"
            : Format(number));
    }

    void Change<T>(ref T field, T value)
    {
        field = value;
        ForceUpdate();
    }
}
