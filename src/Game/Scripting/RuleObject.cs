namespace Pellorin.Scripting;

/// <summary>An instance or a model of the rules, with its attributes and handlers by name.</summary>
/// <param name="parentName">Its model's name, whether there is such a model or not.</param>
sealed class RuleObject(string name, string? parentName)
{
    public string Name => name;

    public string? ParentName => parentName;

    public RuleObject? Parent { get; set; }

    public Dictionary<string, Lazy<Evaluation>> Attributes { get; init; } = [];

    public required Dictionary<string, Lazy<Evaluation>> Events { get; init; }

    public required Dictionary<string, Lazy<Evaluation>> Checks { get; init; }

    /// <summary>Whether it has that model, directly or through its models' models.</summary>
    public bool Is(string model)
    {
        for (var item = this; item != null; item = item.Parent)
            if (item.ParentName == model)
                return true;
        return false;
    }
}
