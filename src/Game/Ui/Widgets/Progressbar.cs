namespace Pellorin.Ui;

/// <summary>A progress bar that fills continuously or in steps, and displays its value as text.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public class Progressbar : Component
{
    public enum Direction { leftToRight, rightToLeft, bottomToTop, topToBottom }

    public delegate void ProgressbarEvent(Progressbar sender);

    /// <summary>The minimum length of the filled part in design units, so that a small value stays visible.</summary>
    /// <remarks>An image with wide borders needs more.</remarks>
    const float SmallestLength = 4;

    float stored = 1;

    public event ProgressbarEvent? onValueChanged;

    /// <summary>The progress from 0 to 1, rounded to the nearest step if the bar has steps.</summary>
    public float value
    {
        get => numberOfSteps < 2 ? stored : MathF.Round(stored * (numberOfSteps - 1)) / (numberOfSteps - 1);
        set => Set(value, force: false);
    }

    /// <summary>The filled part of the bar, whose parent object is as large as the full bar.</summary>
    public Box? handleRect { get; set; }

    public Direction direction { get; set; }

    /// <summary>The number of values that the bar can display, including 0 and 1, or less than 2 for a continuous bar.</summary>
    public int numberOfSteps { get; set; }

    public Label? label { get; set; }

    /// <summary>The format string for the number in the text, or an empty string to display the number unformatted.</summary>
    public string format { get; set; } = "";

    public float stepSize => numberOfSteps < 2 ? 0.1f : 1f / (numberOfSteps - 1);
    public bool reverseValue => direction is Direction.rightToLeft or Direction.topToBottom;

    /// <summary>
    /// Sets the progress, from 0 to 1. If <paramref name="force"/> is true, redraws the bar and notifies the listeners even if the
    /// displayed value stays the same.
    /// </summary>
    public virtual void Set(float input, bool force)
    {
        var old = value;
        stored = Math.Clamp(input, 0, 1);
        if (!force && MathF.Abs(value - old) < 1e-6f)
            return;
        ForceUpdate();
        onValueChanged.Raise(listener => listener(this));
    }

    public void ForceUpdate()
    {
        updateLabel();
        if (handleRect is not { } handle)
            return;
        var picture = handle.SceneObject.Get<Picture>();
        var isFilled = picture?.Fill != null;
        if (isFilled)
            picture!.FillAmount = value;

        var share = isFilled ? 1 : value;
        var borders = picture?.Sprite?.Borders ?? default;
        var isHorizontal = direction is Direction.leftToRight or Direction.rightToLeft;
        var axis = isHorizontal ? Vector2.UnitX : Vector2.UnitY;
        var smallest = Math.Max(SmallestLength, isHorizontal ? borders.Left + borders.Right : borders.Top + borders.Bottom);
        // The anchors are fractions of the parent's size, so the filled part also follows when the bar is resized.
        var rest = axis * smallest * (1 - share);
        (handle.AnchorMin, handle.AnchorMax) = reverseValue
            ? (axis * (1 - share), Vector2.One) : (Vector2.Zero, Vector2.One - axis * (1 - share));
        (handle.Pivot, handle.Size, handle.AnchoredPosition) = (Vector2.Zero, rest, reverseValue ? -rest : Vector2.Zero);
    }

    public virtual void updateLabel() => Write(Format(stored));

    protected string Format(float number) => format == "" ? number.ToString() : number.ToString(format);

    /// <summary>Displays a text on the bar, with its digits replaced by the digits of the player's language.</summary>
    protected void Write(string text) => label?.ShowNumbers(text);

    protected override void OnActivated() => Set(stored, force: true);
}
