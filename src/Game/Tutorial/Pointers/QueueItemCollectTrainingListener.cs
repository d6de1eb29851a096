namespace Pellorin.Tutorial;

/// <summary>Lets a tutorial point at what lies on a laboratory's shelf. It has no button: the row tells when it was taken.</summary>
public sealed class QueueItemCollectTrainingListener : ButtonTrainingListener
{
    public void Collected() => OnStepFinished();
}
