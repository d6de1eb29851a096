namespace Pellorin.Tutorial;

/// <summary>One step of the tutorial.</summary>
public sealed class TrainingStep
{
    /// <summary>What a step does. The rules name them so.</summary>
    public enum Types { focus, dialog, open, wait, task, events, selectName, invitation, checkpoint }

    public Types type;
    public string key = "";

    /// <summary>While it waits for the player, he may do only what it asks for.</summary>
    public bool locked = true;
}
