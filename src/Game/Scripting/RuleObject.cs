namespace Pellorin.Scripting;

/// <summary>
/// An instance in the game rules, such as a building type, or a model, from which several instances inherit checks and events.
/// </summary>
/// <param name="parentName">The name of the model on which the instance or model is based. There may be no such model.</param>
sealed class RuleObject(string name, string? parentName)
{
    public string Name => name;

    public string? ParentName => parentName;

    public RuleObject? Parent { get; set; }

    public Dictionary<string, Lazy<Evaluation>> Attributes { get; init; } = [];

    public required Dictionary<string, Lazy<Evaluation>> Events { get; init; }

    public required Dictionary<string, Lazy<Evaluation>> Checks { get; init; }

    /// <summary>Whether this instance or model is based on the given model, directly or through other models.</summary>
    public bool Is(string model)
    {
        for (var item = this; item != null; item = item.Parent)
            if (item.ParentName == model)
                return true;
        return false;
    }
}
