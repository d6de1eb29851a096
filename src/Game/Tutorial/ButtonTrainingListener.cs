namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a button.</summary>
public sealed class ButtonTrainingListener : TrainingFocusListener;
