using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// What the game asks the rules to work out.
static partial class GameRules
{
    static void AddFormulas(Script rules, Table extensionPositions)
    {
        rules.Formula("get_extension_positions", Return(ListOf([.. extensionPositions.Rows
            .Select(row => MapOf(("x", row.Number("x")), ("z", row.Number("z"))))])));

        // Nobody listens there until the server has a message broker.
        rules.Formula("get_proper_broker_hostname", Return("127.0.0.1"));
        rules.Formula("get_proper_broker_port", Return(1883));
        rules.Formula("event_stress_test_enabled", Return(false));

        AddReminders(rules);
        AddGemPrices(rules);
    }

    static void AddReminders(Script rules)
    {
        const int Hour = 60, Day = 24 * Hour; // in minutes
        foreach (var (term, slot, delay) in new[] { ("short", "near", 4 * Hour), ("medium", "medium", 2 * Day), ("long", "far", 7 * Day) })
        {
            rules.Formula($"{slot}_slot_notification_time", Return(delay));
            rules.Formula($"{term}_term_reminder_notifications_enabled", Return(true));
        }
    }

    static void AddGemPrices(Script rules)
    {
        // The first half minute is free; then the price grows slower than the time.
        rules.Formula("time_to_gems", If(Var("t") <= 30, Return(0)), Return(Ceil(Power(Var("t") / 60, 0.65))));
        foreach (var name in (string[])["time_to_gems_relative", "construction_time_to_gem_relative"])
            rules.Formula(name, Return(Call("time_to_gems", ("t", Var("remaining")))));

        rules.Formula("pearl_missing_money", If(Var("m") <= 0, Return(0)), Return(Ceil(Var("m") / 60)));
        rules.Formula("pearl_missing_resource",
            If(Var("n").Is("gem"), Return(Var("c"))).Elif(Var("n").Is("money"), Return(Call("pearl_missing_money", ("m", Var("c"))))),
            Return(Ceil(Var("c") * Max(Var("p"), 120) / 50)));
        rules.Formula("queue_pearl_req", Return(Var("q") * 5 + Ceil(Var("u") / 2)));
        rules.Formula("get_max_xp_by_level", If(Var("l") < 1, Return(0)), Let("row", Min(Var("l"), 60)), Return(Var("player.maxXp[row]")));
    }
}
