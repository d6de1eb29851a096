namespace Pellorin.Tutorial;

/// <summary>Lets the scripted tutorial point at a finished product that the player can collect in a laboratory.</summary>
/// <remarks>The product has no button, so its list row reports when the player has collected it.</remarks>
public sealed class QueueItemCollectTrainingListener : ButtonTrainingListener
{
    public void Collected() => OnStepFinished();
}
