namespace Pellorin.Ui;

/// <summary>A bar that fills from one side, continuously or in steps, with its value as a text. Nothing in the game uses it.</summary>
public class Progressbar : Component
{
    public enum Direction { leftToRight, rightToLeft, bottomToTop, topToBottom }

    public delegate void ProgressbarEvent(Progressbar sender);

    /// <summary>So that a bar that has only begun can be seen; a rounded picture may need more.</summary>
    const float SmallestLength = 4;

    float stored = 1;

    public event ProgressbarEvent? onValueChanged;

    /// <summary>From 0 to 1, on the nearest step.</summary>
    public float value
    {
        get => numberOfSteps < 2 ? stored : MathF.Round(stored * (numberOfSteps - 1)) / (numberOfSteps - 1);
        set => Set(value, force: false);
    }

    /// <summary>The filling part. Its parent is the room that it fills.</summary>
    public Box? handleRect { get; set; }

    public Direction direction { get; set; }

    /// <summary>Below 2 the bar is continuous.</summary>
    public int numberOfSteps { get; set; }

    public Label? label { get; set; }

    /// <summary>How the label writes the number.</summary>
    public string format { get; set; } = "";

    public float stepSize => numberOfSteps < 2 ? 0.1f : 1f / (numberOfSteps - 1);
    public bool reverseValue => direction is Direction.rightToLeft or Direction.topToBottom;

    /// <param name="force">Redraws and tells the listeners also when the step stays the same.</param>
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
        // tied to its share of the room, it follows every change of it
        var rest = axis * smallest * (1 - share);
        (handle.AnchorMin, handle.AnchorMax) = reverseValue ? (axis * (1 - share), Vector2.One) : (Vector2.Zero, Vector2.One - axis * (1 - share));
        (handle.Pivot, handle.Size, handle.AnchoredPosition) = (Vector2.Zero, rest, reverseValue ? -rest : Vector2.Zero);
    }

    public virtual void updateLabel() => Write(Format(stored));

    protected string Format(float number) => format == "" ? number.ToString() : number.ToString(format);

    /// <summary>Shows a text with numbers, in the digits of the language.</summary>
    protected void Write(string text) => label?.ShowNumbers(text);

    protected override void OnActivated() => Set(stored, force: true);
}
