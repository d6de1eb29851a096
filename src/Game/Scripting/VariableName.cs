namespace Pellorin.Scripting;

/// <summary>Where the rules look a name up.</summary>
enum Scope
{
    Local,     // "count": an argument or an assigned variable
    Entry,     // "prices.wheat": an entry of a local map, or an attribute of another instance
    Attribute, // "@price": of the context's instance, else a property of its target
    Player,    // "_player.level"
    Timestamp, // "_timestamp": now, in whole seconds
    Computed,  // "@maxXp[_player.level]": the name itself has to be worked out first
}

/// <summary>A variable's name, taken apart once.</summary>
sealed class VariableName
{
    const int PlayerPrefixLength = 8; // "_player" and the dot after it.

    public string Text { get; }

    public Scope Scope { get; }

    /// <summary>What to look up in the scope.</summary>
    public string Name { get; }

    /// <summary>For an entry, all that follows the first dot, as the attribute that it may be.</summary>
    public VariableName? Key { get; }

    public BracketedName? Brackets { get; }

    /// <summary>What the last instance had under this attribute's name: one place in the rules mostly asks one instance.</summary>
    public (RuleObject? Instance, Lazy<Evaluation>? Attribute) Last { get; set; }

    /// <param name="mayCompute">False for a name that came out of brackets: one that is left over is a plain character.</param>
    public VariableName(string text, bool mayCompute = true)
    {
        Text = Name = text;
        if (mayCompute && text.Contains('['))
        {
            Scope = Scope.Computed;
            Brackets = new BracketedName(text);
        }
        else if (text.StartsWith('@'))
        {
            Scope = Scope.Attribute;
            Name = text[1..];
        }
        else if (text.StartsWith("_player"))
        {
            Scope = Scope.Player;
            Name = text[Math.Min(PlayerPrefixLength, text.Length)..];
        }
        else if (text.StartsWith("_timestamp"))
        {
            Scope = Scope.Timestamp;
        }
        else if (text.IndexOf('.') is var dot and >= 0)
        {
            Scope = Scope.Entry;
            Name = text[..dot];
            Key = new VariableName("@" + text[(dot + 1)..], mayCompute: false);
        }
    }
}
