namespace Pellorin.Scripting;

/// <summary>Where the game rules look up a variable, which depends on the form of its name.</summary>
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

    /// <summary>The part of the variable's name that the game rules look up, such as "price" for "@price".</summary>
    public string Name { get; }

    /// <summary>The part after the first dot of a name such as "prices.wheat", or null for all other forms of names.</summary>
    /// <remarks>This part has the form of an attribute name ("@wheat"), because "prices" may also be an instance.</remarks>
    public VariableName? Key { get; }

    public BracketedName? Brackets { get; }

    /// <summary>
    /// The attribute that the game rules last read through this name, with its instance, to save a search at the next read.
    /// </summary>
    /// <remarks>The same place in the rules mostly reads the same instance.</remarks>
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
