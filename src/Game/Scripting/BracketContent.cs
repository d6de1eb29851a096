using System.Text.RegularExpressions;

namespace Pellorin.Scripting;

/// <summary>
/// The inside of a name's brackets: each variable is replaced by its text, then the whole is calculated. What cannot be
/// calculated stays a text, so that "prices.[@name]" reads the entry that is called like the instance.
/// </summary>
sealed partial class BracketContent
{
    readonly string text;
    readonly List<(string Before, VariableName Name, int Start)> _variables = [];
    readonly string end = "";
    readonly BracketedName? inner;
    readonly bool isVariable; // And nothing else: mostly the player's level, which seldom changes.
    (Variant Value, string? Text) _last; // Of such a variable.

    public BracketContent(string text, bool mayNest = true)
    {
        this.text = text;
        if (mayNest && text.Contains('['))
        {
            inner = new BracketedName(text);
            return;
        }
        var end = 0;
        foreach (Match match in Variable().Matches(text))
        {
            _variables.Add((text[end..match.Index], new VariableName(match.Value), match.Index));
            end = match.Index + match.Length;
        }
        this.end = text[end..];
        isVariable = _variables is [{ Before: "" }] && this.end == "";
    }

    public string Resolve(Interpreter rules, ExecutionContext context)
    {
        if (inner != null)
            return new BracketContent(inner.Resolve(rules, context).Text, mayNest: false).Resolve(rules, context);

        var text = "";
        Variant value = default;
        foreach (var (before, name, start) in _variables)
        {
            text += before;
            try
            {
                value = rules.GetVariable(name, context);
                if (isVariable && _last.Text != null && value.IsSame(_last.Value))
                    return _last.Text;
                text += value.HasValue ? value.AsString : name.Text;
            }
            catch (Exception error) when (error is not InsufficientExecutionStackException)
            {
                // What nobody knows is a plain word: it and all after it stay as they are.
                return text + this.text[start..];
            }
        }
        text = Calculate(text + end);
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
