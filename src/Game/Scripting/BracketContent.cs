using System.Text;
using System.Text.RegularExpressions;
using Pellorin.Core;

namespace Pellorin.Scripting;

/// <summary>
/// The inside of a name's brackets: each variable is replaced by its text, then the whole is calculated. What cannot be
/// calculated stays a text, so that "prices.[@name]" reads the entry that is called like the instance.
/// </summary>
sealed partial class BracketContent
{
    readonly string _text;
    readonly List<(int Start, VariableName Name)> _variables = [];
    readonly BracketedName? _inner;

    public BracketContent(string text, bool mayNest = true)
    {
        _text = text;
        if (mayNest && text.Contains('['))
            _inner = new BracketedName(text);
        else
            foreach (Match match in Variable().Matches(text))
                _variables.Add((match.Index, new VariableName(match.Value)));
    }

    public string Resolve(Interpreter rules, ExecutionContext context)
    {
        if (_inner != null)
            return new BracketContent(_inner.Resolve(rules, context), mayNest: false).Resolve(rules, context);

        var text = new StringBuilder();
        var end = 0;
        try
        {
            foreach (var (start, name) in _variables)
            {
                var value = rules.GetVariable(name, context);
                text.Append(_text, end, start - end).Append(value.HasValue ? value.AsString : name.Text);
                end = start + name.Text.Length;
            }
        }
        catch (Exception error) when (error is not InsufficientExecutionStackException)
        {
            // A name that nobody knows is a plain word: it and what follows stand as they are.
            return text.Append(_text, end, _text.Length - end).ToString();
        }
        return Calculate(text.Append(_text, end, _text.Length - end).ToString());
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
