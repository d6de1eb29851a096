namespace Pellorin.Tutorial;

/// <summary>Lets a tutorial point at a customer of the board. Whoever points there also sees when he is served.</summary>
public sealed class OrderBalloonTrainingListener : TrainingFocusListener;
