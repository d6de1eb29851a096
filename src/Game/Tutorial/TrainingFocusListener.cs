namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a thing with an arrow.</summary>
public class TrainingFocusListener : BaseTrainingListener
{
    public enum ArrowType { UI, World, Delivery }

    public ArrowType arrowType { get; set; }

    /// <summary>The arrow is shown.</summary>
    public bool arrowExists { get; protected set; }

    /// <summary>Looks anew whether the current step is about this thing.</summary>
    public void ShowArrowIfKeyMatch()
    {
    }
}
