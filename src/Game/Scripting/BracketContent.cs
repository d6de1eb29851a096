using System.Text.RegularExpressions;

namespace Pellorin.Scripting;

/// <summary>
/// The text between the brackets of a variable name in the game rules, such as "_player.level+1", which is replaced by its result.
/// </summary>
/// <remarks>
/// The variables in the text are replaced by their values, and then the result is calculated. Text that cannot be calculated stays
/// unchanged, so "prices.[@name]" reads the entry that has the name of the instance.
/// </remarks>
sealed partial class BracketContent
{
    readonly string text;
    readonly List<(string Before, VariableName Name, int Start)> variables = [];
    readonly string end = "";
    readonly BracketedName? inner;
    // Whether the text is a single variable. In that case the last result is kept, because the variable is mostly a level or a name, which
    // rarely changes.
    readonly bool isVariable;
    (Variant Value, string? Text) lastResult; // The last result, if the text is a single variable.

    public BracketContent(string text, bool mayNest = true)
    {
        this.text = text;
        if (mayNest && text.Contains('['))
        {
            inner = new BracketedName(text);
            return;
        }
        var start = 0;
        foreach (Match match in Variable().Matches(text))
        {
            variables.Add((text[start..match.Index], new VariableName(match.Value), match.Index));
            start = match.Index + match.Length;
        }
        end = text[start..];
        isVariable = variables is [{ Before: "" }] && end == "";
    }

    public string Resolve(Interpreter rules, ExecutionContext context)
    {
        if (inner != null)
            return new BracketContent(inner.Resolve(rules, context).Text, mayNest: false).Resolve(rules, context);

        var result = "";
        Variant value = default;
        foreach (var (before, name, start) in variables)
        {
            result += before;
            try
            {
                value = rules.GetVariable(name, context);
                if (isVariable && lastResult.Text != null && value.IsSame(lastResult.Value))
                    return lastResult.Text;
                result += value.HasValue ? value.AsString : name.Text;
            }
            catch (Exception error) when (error is not InsufficientExecutionStackException)
            {
                // An unknown variable is treated as plain text, so it and everything after it are returned unchanged.
                return result + text[start..];
            }
        }
        result = Calculate(result + end);
        lastResult = (value, result);
        return result;
    }

    static string Calculate(string text)
    {
        // Most texts are a single number or a word. Return them directly, because the expression evaluator would only cost time.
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
