using System.Text.RegularExpressions;
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

/// <summary>
/// Converts the text of a table cell into an expression of the game rules, for example "1h 30m" into a number of seconds.
/// </summary>
/// <remarks>
/// A cell can contain "12", "0.5", "1h 30m", "carrot", "10 / 18 / 28" for the levels of the building, or "1, 2 at 4, 3 at 9" for the levels
/// of the player. A cell with a list contains "carrot, turnip" or, with amounts, "3 brick, 1 pin".
/// </remarks>
static partial class Cell
{
    /// <summary>Sets an attribute of an instance in the game rules from the text of a table cell.</summary>
    /// <param name="column">The attribute's name, followed by "[]" for a list.</param>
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

    /// <summary>The condition, in the game rules, that a building is under construction or waits until the player opens it.</summary>
    /// <remarks>These are the statuses 1 and 2. A new level adds its capacity only when the player opens the building.</remarks>
    static Expression IsWorkedOn => Var("@status").Is(1) | Var("@status").Is(2);

    /// <summary>Sets an attribute of a building type that has a separate value for each level of the building.</summary>
    /// <param name="values">
    /// The values from level 0 on, which is the level before the building is built. Levels above the last value keep that value.
    /// </param>
    static void SetByOwnLevel(Instance instance, string name, Expression[] values)
    {
        for (var i = 0; i < values.Length; i++)
            instance.Set($"{name}{i}", values[i]);
        var row = name switch
        {
            // The caller passes the level at which the construction starts, but the time belongs to the next level.
            "constructionTime" => Var("level") + 1,
            // The caller passes the level. Level 0 has no value, because the building is not built yet.
            "xpGain" => Max(Var("level"), 1),
            // The last price is for the last level. If there is a price for each level, the first one unlocks the building.
            "upgradeRequirements" => Max(Var("@level") + values.Length - Var("@maxLevel"), 1),
            _ => Max(Var("@level"), 1),
        };
        instance.Set(name,
        [
            Let("row", Min(row, values.Length - 1)),
            .. name is "population" or "capacity" ? (Statement[])[If(IsWorkedOn, Let("row", Var("row") - 1))] : [],
            Return(Var($"@{name}[row]")),
        ]);
    }

    /// <summary>Sets an attribute that depends on the player's level, from a text such as "1, 2 at 4, 3 at 9".</summary>
    /// <remarks>
    /// Creates a condition for each step, from the highest to the lowest. Each step nests one level deeper, and the network format limits
    /// this depth.
    /// </remarks>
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
