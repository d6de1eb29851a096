namespace Pellorin.Tutorial;

/// <summary>Something to show at the start of a session or with a new level.</summary>
public sealed class TrainingEvent
{
    public string type = "";
    public string key = "";
    public List<int> onLevelUp = [];
    public List<int> numRunsList = [];
    public int priorityValue;
}
