namespace Pellorin.Scripting;

/// <summary>A name with a computed part: at level 4 "@price[_player.level+1]" is "@price5".</summary>
sealed class BracketedName
{
    readonly string start;
    readonly BracketContent? content; // None when its bracket is never closed.
    readonly string end = "";
    readonly BracketedName? nextBrackets; // In the end.
    (string Content, string End, VariableName Name)? _last;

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
        var content = this.content?.Resolve(rules, context)
            ?? throw new ArgumentException($"The bracket after \"{start}\" is not closed.");
        var end = nextBrackets?.Resolve(rules, context).Text ?? this.end;

        // Most names depend on the player's level, which seldom changes.
        if (_last is { } last && last.Content == content && last.End == end)
            return last.Name;
        var name = new VariableName(start + content + end, mayCompute: false);
        _last = (content, end, name);
        return name;
    }

    // Brackets inside parentheses are skipped, others close at once: a[b[c]] is an error, a[(b[c])] is not.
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
