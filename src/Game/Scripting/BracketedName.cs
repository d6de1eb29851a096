namespace Pellorin.Scripting;

/// <summary>A name with computed parts: at level 4 "@price[_player.level+1]" is "@price5".</summary>
sealed class BracketedName
{
    readonly List<(string Before, BracketContent Content)> _parts = [];
    readonly string _end;
    readonly string? _error;
    VariableName _last = new("");

    public BracketedName(string text)
    {
        var start = 0;
        for (int open; (open = text.IndexOf('[', start)) >= 0;)
        {
            var close = FindClosing(text, open);
            if (close < 0)
            {
                _error = $"{text} lacks a closing bracket.";
                break;
            }
            _parts.Add((text[start..open], new BracketContent(text[(open + 1)..close])));
            start = close + 1;
        }
        _end = text[start..];
    }

    public VariableName Resolve(Interpreter rules, ExecutionContext context)
    {
        if (_error != null)
            throw new ArgumentException(_error);
        var text = "";
        foreach (var (before, content) in _parts)
            text = string.Concat(text, before, content.Resolve(rules, context));
        text += _end;

        // Most names depend on the player's level, which seldom changes.
        return _last.Text == text ? _last : _last = new VariableName(text, mayCompute: false);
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
