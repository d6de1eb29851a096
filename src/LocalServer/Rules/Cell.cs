using System.Text.RegularExpressions;
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

/// <summary>
/// What a cell of the rules' tables says: "12", "0.5", "1h 30m" (seconds), "carrot", "10 / 18 / 28" by the building's own
/// level, "1, 2 at 4, 3 at 9" by the player's level. In a list column: "carrot, turnip" or, as amounts, "3 brick, 1 pin".
/// </summary>
static partial class Cell
{
    /// <param name="instance">Gets an attribute.</param>
    /// <param name="column">The attribute's name, with "[]" for a list.</param>
    public static void Set(Instance instance, string column, string text)
    {
        var isList = column.EndsWith("[]");
        var name = isList ? column[..^2] : column;
        Func<string, Expression> read = isList ? List : Value;
        if (text == "-")
        {
            if (isList)
                instance.Set(name, ListOf());
        }
        else if (text.Contains(" / "))
            SetByOwnLevel(instance, name, [isList ? ListOf() : 0, .. text.Split('/').Select(read)]);
        else if (text.Contains(" at "))
            SetByPlayerLevel(instance, name, text);
        else
            instance.Set(name, read(text.Trim()));
    }

    /// <summary>The new level gives its room when the player opens it: Building.State names 1 and 2 what comes before.</summary>
    static Expression IsWorkedOn => Var("@status").Is(1) | Var("@status").Is(2);

    /// <summary>The first value is that of level 0, where nothing is built yet; the last one stays.</summary>
    static void SetByOwnLevel(Instance instance, string name, Expression[] values)
    {
        for (var i = 0; i < values.Length; i++)
            instance.Set($"{name}{i}", values[i]);
        var row = name switch
        {
            "constructionTime" => Var("level") + 1, // the caller names the level that the work begins at
            "xpGain" => Max(Var("level"), 1), // the caller names the level; 0 is not built yet
            _ => Max(Var("@level"), 1),
        };
        instance.Set(name,
        [
            Let("row", Min(row, values.Length - 1)),
            .. name is "population" or "capacity" ? (Statement[])[If(IsWorkedOn, Let("row", Var("row") - 1))] : [],
            Return(Var($"@{name}[row]")),
        ]);
    }

    /// <summary>One condition for each step, the highest first. Each of them nests one deeper, which the wire limits.</summary>
    static void SetByPlayerLevel(Instance instance, string name, string text)
    {
        var steps = text.Split(',').Select(step => step.Split(" at ")).Reverse().ToList();
        Statement? choice = null;
        foreach (var step in steps.SkipLast(1))
        {
            var (condition, value) = (Var("_player.level") >= int.Parse(step[1]), Return(Value(step[0].Trim())));
            choice = choice == null ? If(condition, value) : choice.Elif(condition, value);
        }
        instance.Set(name, choice!, Return(Value(steps[^1][0].Trim())));
    }

    public static Expression List(string text) => ListOf([.. text.Split(',', StringSplitOptions.TrimEntries).Select(Entry)]);

    static Expression Entry(string text) => text.Split(' ') is [var count, var name]
        ? MapOf(("name", name), ("value", int.Parse(count)))
        : text;

    public static Expression Value(string text)
    {
        text = text.Trim();
        if (int.TryParse(text, out var whole))
            return whole;
        if (double.TryParse(text, out var number))
            return number;
        return Duration().IsMatch(text) ? Seconds(text) : text;
    }

    public static int Seconds(string duration) => duration.Split(' ').Sum(part => int.Parse(part[..^1]) * part[^1] switch
    {
        's' => 1,
        'm' => 60,
        'h' => 3600,
        _ => 86400,
    });

    [GeneratedRegex(@"^\d+[smhd]( \d+[smhd])*$")]
    private static partial Regex Duration();
}
