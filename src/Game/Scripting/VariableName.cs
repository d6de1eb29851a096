namespace Pellorin.Scripting;

/// <summary>The ways in which the game rules look up a variable. The form of its name determines which one is used.</summary>
enum Scope
{
    Local, // "count": an argument or a local variable.
    Entry, // "prices.wheat": an entry of a map in a local variable, or an attribute of another instance.
    Attribute, // "@price": an attribute of the context's instance, or else a property of the game object behind it.
    Player, // "_player.level": a value of the player.
    Timestamp, // "_timestamp": the current time, in whole seconds.
    Computed, // "@maxXp[_player.level]": the part in brackets must be calculated first.
}

/// <summary>The name of a variable in the game rules, split into its parts.</summary>
sealed class VariableName
{
    const int PlayerPrefixLength = 8; // The length of "_player" and the dot behind it.

    public string Text { get; }

    public Scope Scope { get; }

    /// <summary>The part of the name that is looked up, without a prefix such as "@".</summary>
    public string Name { get; }

    /// <summary>
    /// For a name such as "prices.wheat", the part after the first dot. It has the form of an attribute name, because "prices" may also be
    /// an instance.
    /// </summary>
    public VariableName? Key { get; }

    public BracketedName? Brackets { get; }

    /// <summary>
    /// The instance whose attribute was last read through this name, and that attribute. The same place in the rules mostly reads the same
    /// instance, so this saves a search.
    /// </summary>
    public (RuleObject? Instance, Lazy<Evaluation>? Attribute) Last { get; set; }

    /// <param name="mayCompute">
    /// Whether brackets in the name are evaluated. False for the result of such an evaluation, in which a remaining bracket is a normal
    /// character.
    /// </param>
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
