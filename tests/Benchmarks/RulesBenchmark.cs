/*
 * Evaluates three questions as game rules, as C# delegates and as JavaScript functions, and times
 * 500,000 evaluations of each. Run puts a player and the script engine into a scene, sets the
 * rules, and hands the same house and player objects to Jint. The nested Compare turns the three
 * versions of a question into actions for IBenchmark.Compare, where the rules come first and are
 * the base of the ratios.
 */
using Jint;
using static Pellorin.Scripting.Authoring.Rules;
using ExecutionContext = Pellorin.Scripting.ExecutionContext;

namespace Pellorin.Benchmarks;

/// <summary>Measures how fast the game's rules are evaluated, compared with the same expressions in C# and in JavaScript.</summary>
class RulesBenchmark : IBenchmark
{
    const int Questions = 500_000;

    /// <summary>
    /// The building for which the rules are evaluated. It passes itself to a Context, which answers
    /// the calls for variables, while C# and JavaScript read the level property directly.
    /// </summary>
    sealed class House : IContext
    {
        readonly Context context;

        public House() => context = new Context(this);

        public int level { get; set; } = 3;

        public Variant getVariable(string name) => context.getVariable(name);

        public void setVariable(string name, Variant value) => context.setVariable(name, value);
    }

    public void Run()
    {
        var engine = new ScriptEngine();
        var player = new Player { level = 12 };
        App.Start(new Platform());
        // The scene gets the instances created above, because the lambdas below go on using them.
        App.Scenes.Register("benchmark", () => [new SceneObject("Session") { player, engine }]);
        App.Scenes.Load("benchmark");
        App.Frame();

        var rules = NewRules();
        // With t = 120 and q = 3, the price is Ceil(120 / 60 * 2.5) + Min(3, 5) = 5 + 3 = 8.
        rules.Formula("price", Return(Ceil(Var("t") / 60 * (1 + Var("q") * 0.5)) + Min(Var("q"), 5)));
        // With house level 3 and player level 12, the population is Floor(37.5 + 24) = 61. The
        // limit is looked up by the player's level, so level 12 leads to limit12, which is 4, the
        // same as element 12 of the JavaScript array.
        rules.Instance("house")
            .Set("population", Floor(Var("@level") * 12.5 + Var("_player.level") * 2))
            .Set("limit", Var("@limit[_player.level]")).Set("limit12", 4);
        engine.SetScript(rules);
        var house = new House();

        var script = new Jint.Engine()
            .SetValue("house", house)
            .SetValue("player", player)
            .Execute("""
                function price(t, q) { return Math.ceil(t / 60 * (1 + q * 0.5)) + Math.min(q, 5); }
                function population() { return Math.floor(house.level * 12.5 + player.level * 2); }
                var limits = [0, 1, 1, 1, 2, 2, 2, 3, 3, 3, 3, 3, 4];
                function limit() { return limits[player.level]; }
                """);
        Func<double, double, double> price = (t, q) => Math.Ceiling(t / 60 * (1 + q * 0.5)) + Math.Min(q, 5);
        Func<double> population = () => Math.Floor(house.level * 12.5 + player.level * 2);

        // The time t changes with each question, while q stays 3.
        Compare("price",
            i => engine.EvaluateFormula("price", ("t", i), ("q", 3)).AsDouble,
            i => price(i, 3),
            i => script.Invoke("price", i, 3).AsNumber());
        Compare("a building's attribute",
            _ => engine.GetVariable("@population", new ExecutionContext("house", house)).AsDouble,
            _ => population(),
            _ => script.Invoke("population").AsNumber());
        // The C# version only reads the property, so it shows the cost of plain access without a
        // lookup.
        Compare("a limit by level",
            _ => engine.GetVariable("@limit", new ExecutionContext("house", house)).AsDouble,
            _ => player.level,
            _ => script.Invoke("limit").AsNumber());
    }

    static void Compare(string name, Func<int, double> rules, Func<int, double> csharp, Func<int, double> javaScript)
    {
        Console.WriteLine($"  {Questions} times {name}");
        IBenchmark.Compare(("rules", Repeat(rules)), ("C#", Repeat(csharp)), ("JavaScript", Repeat(javaScript)));

        // Wraps the three versions in the same loop and delegate call, so this overhead is equal
        // for them. The results are dropped.
        static Action Repeat(Func<int, double> question) => () =>
        {
            for (var i = 0; i < Questions; i++)
                question(i);
        };
    }
}
