namespace Pellorin.Tutorial;

/// <summary>Lets the scripted tutorial point at a customer's button, at the top of the order station's screen.</summary>
/// <remarks>This class does not notice when the player serves the customer, so the tutorial's script has to check that itself.</remarks>
public sealed class OrderBalloonTrainingListener : TrainingFocusListener;
