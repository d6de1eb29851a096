namespace Pellorin.Tutorial;

/// <summary>
/// Lets the scripted tutorial point at a customer on the order board. This class does not notice when the player serves the customer, so
/// the script has to check that itself.
/// </summary>
public sealed class OrderBalloonTrainingListener : TrainingFocusListener;
