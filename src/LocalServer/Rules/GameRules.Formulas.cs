using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// Formulas that the game evaluates, for example to calculate prices in gems.
static partial class GameRules
{
    const int Day = 86400;

    /// <summary>The length of a week in seconds, after which the weekly ranking by likes starts again.</summary>
    public const int Week = 7 * Day;

    static void AddFormulas(Script rules, Table answers, Table extensionPositions, int levels)
    {
        rules.Formula("get_extension_positions", Return(ListOf([.. extensionPositions.Rows
            .Select(row => MapOf(("x", row.Number("x")), ("z", row.Number("z"))))])));

        foreach (var row in answers.Rows)
            rules.Formula(row["formula"], Return(Cell.Value(row["answer"])));
        rules.Formula("get_remaining_time_weeklyLike", Return(Ceil(Var("_timestamp") / Week) * Week - Var("_timestamp")));
        rules.Formula("get_lumbrin_info_link", Return(""));
        AddGemPrices(rules);
        rules.Formula("get_indicator_show_level", Return(Var("[t].showLevel")));
        rules.Formula("get_indicator_hide_level", Return(Var("[t].hideLevel")));

        rules.Formula("get_max_xp_by_level",
            If(Var("l") < 1, Return(0)), Let("row", Min(Var("l"), levels)), Return(Var("player.maxXp[row]")));
    }

    static void AddGemPrices(Script rules)
    {
        // The player can skip the last half minute for free. For longer waiting times, the price grows more slowly than the time.
        rules.Formula("time_to_gems", If(Var("t") <= 30, Return(0)), Return(Ceil(Power(Var("t") / 60, 0.65))));
        foreach (var name in (string[])["time_to_gems_relative", "construction_time_to_gem_relative"])
            rules.Formula(name, Return(Call("time_to_gems", ("t", Var("remaining")))));

        rules.Formula("pearl_missing_money", If(Var("m") <= 0, Return(0)), Return(Ceil(Var("m") / 60)));
        rules.Formula("pearl_missing_resource",
            If(Var("n").Is("gem"), Return(Var("c")))
                .Elif(Var("n").Is("money"), Return(Call("pearl_missing_money", ("m", Var("c"))))),
            // The trader passes the price 0, so use the one from the rules.
            Let("worth", Var("n.price")),
            // Items that no factory makes are rare, so they cost more.
            If(Var("n.isAvailableForFactories").Is(0), Change("worth", "*=", 3)),
            Return(Ceil(Var("c") * Var("worth") / 50)));
        rules.Formula("queue_pearl_req", Return(Var("q") * 5 + Ceil(Var("u") / 2)));
    }
}
