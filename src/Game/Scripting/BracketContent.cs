using System.Text.RegularExpressions;

namespace Pellorin.Scripting;

/// <summary>
/// The inside of a name's brackets: each variable is replaced by its text, then the whole is calculated. What cannot be
/// calculated stays a text, so that "prices.[@name]" reads the entry that is called like the instance.
/// </summary>
sealed partial class BracketContent
{
    readonly string _text;
    readonly List<(string Before, VariableName Name, int Start)> _variables = [];
    readonly string _end = "";
    readonly BracketedName? _inner;
    readonly bool _isVariable; // And nothing else: mostly the player's level, which seldom changes.
    (Variant Value, string? Text) _last; // Of such a variable.

    public BracketContent(string text, bool mayNest = true)
    {
        _text = text;
        if (mayNest && text.Contains('['))
        {
            _inner = new BracketedName(text);
            return;
        }
        var end = 0;
        foreach (Match match in Variable().Matches(text))
        {
            _variables.Add((text[end..match.Index], new VariableName(match.Value), match.Index));
            end = match.Index + match.Length;
        }
        _end = text[end..];
        _isVariable = _variables is [{ Before: "" }] && _end == "";
    }

    public string Resolve(Interpreter rules, ExecutionContext context)
    {
        if (_inner != null)
            return new BracketContent(_inner.Resolve(rules, context).Text, mayNest: false).Resolve(rules, context);

        var text = "";
        Variant value = default;
        foreach (var (before, name, start) in _variables)
        {
            text += before;
            try
            {
                value = rules.GetVariable(name, context);
                if (_isVariable && _last.Text != null && value.IsSame(_last.Value))
                    return _last.Text;
                text += value.HasValue ? value.AsString : name.Text;
            }
            catch (Exception error) when (error is not InsufficientExecutionStackException)
            {
                // What nobody knows is a plain word: it and all after it stay as they are.
                return text + _text[start..];
            }
        }
        text = Calculate(text + _end);
        _last = (value, text);
        return text;
    }

    static string Calculate(string text)
    {
        // Most are a single number or a word, which the evaluator would only refuse, slowly.
        if (text == "" || char.IsAsciiLetter(text[0]) || IsWholeNumber(text))
            return text;
        try
        {
            var number = Toolbox.EvaluateExpression(text);
            return double.IsNaN(number) ? text : new Variant(number).AsString;
        }
        catch (Exception error) when (error is not InsufficientExecutionStackException)
        {
            return text;
        }
    }

    static bool IsWholeNumber(string text) =>
        text.Length < 10 && text[0] != '0' && !text.AsSpan().ContainsAnyExceptInRange('0', '9');

    [GeneratedRegex(@"[@_$#]?[a-z]+(\.[a-z0-9]+)*", RegexOptions.IgnoreCase)]
    private static partial Regex Variable();
}
