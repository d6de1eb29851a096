namespace Pellorin.Scripting;

/// <summary>
/// A variable name in the game rules with a calculated part in brackets: at level 4, "@price[_player.level+1]" means "@price5".
/// </summary>
sealed class BracketedName
{
    readonly string start;
    readonly BracketContent? content; // Null if the bracket is not closed.
    readonly string end = "";
    readonly BracketedName? nextBrackets; // Further brackets behind the first ones.
    (string Content, string End, VariableName Name)? lastName;

    public BracketedName(string text)
    {
        var open = text.IndexOf('[');
        var close = FindClosing(text, open);
        start = text[..open];
        if (close < 0)
            return;
        content = new BracketContent(text[(open + 1)..close]);
        end = text[(close + 1)..];
        if (end.Contains('['))
            nextBrackets = new BracketedName(end);
    }

    public VariableName Resolve(Interpreter rules, ExecutionContext context)
    {
        var resolved = content?.Resolve(rules, context)
            ?? throw new ArgumentException($"The bracket after \"{start}\" is not closed.");
        var ending = nextBrackets?.Resolve(rules, context).Text ?? end;

        // Most names depend on a level, which rarely changes, so the last result is kept.
        if (lastName is { } last && last.Content == resolved && last.End == ending)
            return last.Name;
        var name = new VariableName(start + resolved + ending, mayCompute: false);
        lastName = (resolved, ending, name);
        return name;
    }

    // Returns the position of the closing bracket. Only brackets within parentheses can be nested: a[(b[c])] is valid, but a[b[c]] is not.
    static int FindClosing(string text, int open)
    {
        var depth = 0;
        for (var i = open + 1; i < text.Length; i++)
            switch (text[i])
            {
                case '(': depth++; break;
                case ')': depth--; break;
                case ']' when depth == 0: return i;
            }
        return -1;
    }
}
