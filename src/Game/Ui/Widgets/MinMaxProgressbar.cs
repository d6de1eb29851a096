namespace Pellorin.Ui;

/// <summary>A bar that counts up to a number. Nothing in the game uses it.</summary>
public class MinMaxProgressbar : Progressbar
{
    /// <summary>Makes good what a share of the maximum loses when it is stored.</summary>
    const float RoundingError = 0.001f;

    public int maxValue { get; set => Change(ref field, value); }

    /// <summary>Shows 3/10.</summary>
    public bool showRatioFormat { get; set => Change(ref field, value); }

    /// <summary>The number is seconds.</summary>
    public bool isTime { get; set => Change(ref field, value); }

    /// <summary>Shows what is left.</summary>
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
