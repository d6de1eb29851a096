/*
 * Checks how ScriptEngine evaluates rules that are mostly built in memory with the authoring
 * methods. The tests with tables pass statements to Run, which makes them the attribute "result"
 * of the instance "shed", asks the engine for it and compares the answer as text. Other tests
 * install their own rules with SetScript and then fire events and checks, read constants or
 * compare versions. The last ones deal with an engine without rules, with RulesVocabulary and with
 * loading the shipped source. The rules reach the player as _player and the Shed object through
 * names that start with "@".
 */
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Scripting;

public class ScriptEngineTests : GameTest
{
    /// <summary>
    /// xUnit creates a new object of this class for each test case, so changes that one case makes
    /// to the player or the shed do not reach the next.
    /// </summary>
    readonly ScriptEngine engine = new();
    /// <summary>
    /// Many expected values rest on these numbers: "5" + _player.level is 9, and 100 - 30 leaves
    /// 70.
    /// </summary>
    readonly Player player = new() { level = 4, money = 100 };
    readonly Shed shed = new();

    public ScriptEngineTests() => App.Scenes.Open.Last().Add(new SceneObject("Session") { player, engine });

    /// <summary>A game object whose properties the rules can read and write.</summary>
    sealed class Shed : IContext
    {
        /// <summary>
        /// Reads and writes the properties of this object by their names. It is created in the
        /// constructor because a field initializer cannot use "this".
        /// </summary>
        readonly Context context;

        public Shed() => context = new Context(this);

        /// <summary>
        /// An int property drops the fraction when rules write to it: 2 + 1.9 is stored as 3.
        /// </summary>
        public int level { get; set; } = 2;
        public int roof { get; set; } = 9;
        public int echo => ScriptEngine.instance!.GetVariable("@echo", new ExecutionContext("shed", this)).AsInt;

        public Variant getVariable(string name) => context.getVariable(name);

        public void setVariable(string name, Variant value) => context.setVariable(name, value);
    }

    /// <summary>
    /// Builds the rules that the table tests share. The order of the instances matters, because Run
    /// finds "shed" at index 1.
    /// </summary>
    static Script Start()
    {
        var script = NewRules();
        script.Formula("double", Return(Var("n") * 2));
        // Returns nothing, so that a call of this formula yields a Variant without a value.
        script.Formula("nothing", Let("x", 1));
        script.Formula("endless", Return(Call("endless")));
        // Adds up the numbers from n down to 0: for 900 the result is 900 * 901 / 2 = 405450. That
        // takes 901 nested calls, which stays below the limit of 1000 at which the engine reports
        // a circle.
        script.Formula("total", If(Var("n") > 0, Return(Var("n") + Call("total", ("n", Var("n") - 1)))), Return(0));
        // The caller in the table of errors passes only n, so reading this variable must fail.
        script.Formula("peek", Return(Var("secret")));
        script.Instance("wood").Set("price", 70);
        script.Instance("shed")
            .Set("name", "other").Set("kind", "wood").Set("price", 7).Set("price5", 50).Set("price2", 20)
            .Set("fee", Let("fee", Var("@price") * Var("@level")), Return(Var("fee")))
            .Set("circle", Var("@circle") + 1);
        return script;
    }

    /// <summary>
    /// Returns null if the statements give no value, so that a table can tell this apart from an
    /// empty text.
    /// </summary>
    string? Run(params List<Statement> statements)
    {
        var script = Start();
        // Start creates "wood" first and "shed" second, so this index must change if an instance
        // is added before them.
        script.Instances[1].Set("result", statements);
        engine.Script = script;
        var result = engine.GetVariable("@result", new ExecutionContext("shed", shed));
        return result.HasValue ? result.AsString : null;
    }

    /// <summary>
    /// Some results are easy to get wrong. Halves round to the even neighbour, so 2.5 gives 2 and
    /// 3.5 gives 4. 0 / 0 is NaN, for which &lt;= is true and &gt; is false. A missing value ranks
    /// below -1. Is(3.7) holds for 3, although Variant.Equals goes by the text. The number 1 counts
    /// as true, but the text "1" does not. Random(6, 7) can have a fixed result because its upper
    /// bound is excluded.
    /// </summary>
    public static TheoryData<Expression, string?> Expressions => new()
    {
        { 0.1, "0.100000001490116" },
        { "5" + Var("_player.level"), "9" },
        { Var("_player.level") - 1 - 1, "2" },
        { (Expression)1 / 0, "Infinity" },
        { Power(2, 10), "1024" },
        { (Expression)5.5 % 2, "1.5" },
        { (Expression)(-7) % 3, "-1" },
        { Min(3, 2.5), "2.5" },
        { Max(3, 2.5), "3" },
        { Random(6, 7), "6" },
        { Abs(-2.5), "2.5" },
        { Round(2.5), "2" },
        { Round(3.5), "4" },
        { Round(-2.5), "-2" },
        { Ceil(1.001), "2" },
        { Floor(-0.5), "-1" },
        { (Expression)2 < 3, "true" },
        { (Expression)0 / 0 <= 3, "true" },
        { (Expression)0 / 0 > 3, "false" },
        { (Expression)(-1) > Call("nothing"), "true" },
        { (Expression)(-1) <= Call("nothing"), "false" },
        { ((Expression)3).Is(3.7), "true" },
        { ((Expression)"a").Is("A"), "false" },
        { ((Expression)2 < 3).Is("true"), "true" },
        { (Expression)1 & true, "true" },
        { (Expression)"1" & true, "false" },
        { (Expression)0 | false, "false" },

        { Var("@name"), "shed" },
        { Var("@price"), "7" },
        { Var("@roof"), "9" },
        { Var("@fee") + Var("fee"), "28" }, // Local variables that an attribute defines stay in the context.
        { Var("_timestamp"), "1798113600" },
        { Var("wood.price"), "70" },
        { Var("@price[_player.level+1]"), "50" },
        { Var("@price[(1+1)]"), "20" },
        { Var("@price[@price/(7*0.5)]"), "20" },
        { Var("[@kind].price"), "70" },
        { Call("double", ("n", Var("@price"))), "14" },
        { Call("nothing"), null },
        { Call("total", ("n", 900)), "405450" }, // The rules have no loop that counts, so they add up numbers by recursion.
    };

    [Theory, MemberData(nameof(Expressions))]
    public void Expressions_have_the_expected_value(Expression expression, string? value) => Assert.Equal(value, Run(Return(expression)));

    /// <summary>
    /// With += a large variable behaves as a 32-bit integer: 999999 + 0.5 keeps its fraction,
    /// 1000001 + 0.5 stays 1000001, and 2000000000 twice wraps around to 4000000000 - 4294967296 =
    /// -294967296. A failed Require ends the block with its own value, here 0, and a Return without
    /// a value lets the block go on. After a loop the variable keeps its last value, so the sum 6
    /// and x = 3 give 6 * 10 + 3 = 63.
    /// </summary>
    public static TheoryData<Statement[], string?> Blocks => new()
    {
        { [Let("x", 999999), Change("x", "+=", 2), Return(Var("x"))], "1000001" },
        { [Let("x", 999999), Change("x", "+=", 0.5), Return(Var("x"))], "999999.5" },
        { [Let("x", 1000001), Change("x", "+=", 0.5), Return(Var("x"))], "1000001" },
        { [Let("x", 2000000000), Change("x", "+=", 2000000000), Return(Var("x"))], "-294967296" },
        { [Let("x", 8), Change("x", "-=", 2), Change("x", "*=", 3), Change("x", "/=", 2), Change("x", "^=", 2), Return(Var("x"))], "81" },

        { [Require(Var("@price") > 5), Return("passed")], "passed" },
        { [Require((Expression)0 * 1), Return("passed")], "0" },
        { [If(Var("_player.level") > 4, Return("a")).Elif(Var("_player.level") > 3, Return("b")).Else(Return("c"))], "b" },
        { [If(Var("_player.level") > 4, Return("a")).Elif(Var("_player.level") > 5, Return("b")).Else(Return("c"))], "c" },
        { [If(false, Return("a")), Return(Call("nothing")), Return("end")], "end" },

        { [Let("sum", 0), Foreach("x", ListOf(1, 2, 3), Change("sum", "+=", Var("x"))), Return(Var("sum") * 10 + Var("x"))], "63" },
        { [Foreach("x", ListOf(1, 2, 3), If(Var("x") > 1, Return(Var("x"))))], "2" },
        { [Let("x", "unset"), Foreach("x", ListOf(), Return("never")), Return(Var("x"))], "unset" },
        { [Let("prices", MapOf(("wood", 3), ("a.b", 4))), Return(Var("prices.[@kind]") * 10 + Var("prices.a.b"))], "34" },
        { [Let("who", "wood"), Return(Var("who.price"))], "70" },

        { [Change("@level", "+=", 1.9), Return(Var("@level"))], "3" },
        { [Change("_player.money", "-=", 30), Return(Var("_player.money"))], "70" },
        { [Let("_player.buildingCount.mill", 2), Let("kind", "mill"), Return(Var("_player.buildingCount.[kind]"))], "2" },
    };

    [Theory, MemberData(nameof(Blocks))]
    public void A_block_of_statements_returns_the_first_value(Statement[] statements, string? value) =>
        Assert.Equal(value, Run([.. statements]));

    /// <summary>
    /// Missing values are accepted in comparisons and in Return, but arithmetic and conditions
    /// reject them. The circle message covers both direct self-reference and recursion that goes
    /// too deep.
    /// </summary>
    public static TheoryData<Statement, string> Errors => new()
    {
        { Return(Var("@weight")), "Cannot resolve variable weight for shed." },
        { Return(Var("@circle")), "The rules run in a circle: circle of shed asks for itself, or 1000 questions deep." },
        // The property requests the attribute from the rules, and the attribute reads the property.
        { Return(Var("@echo")), "The rules run in a circle: echo of shed asks for itself, or 1000 questions deep." },
        { Return(Call("endless")), "The rules run in a circle: endless of the formulas asks for itself, or 1000 questions deep." },
        { Return(Var("iron.price")), "iron instance not found." },
        { Return(Call("iron")), "Formula 'iron' cannot be found." },
        { Return(Call("peek", ("n", 1))), "There is no variable secret." },
        { Return(Var("@price[a[b]]")), "The bracket after \"a\" is not closed." },
        { Change("@level", "%=", 1), "Invalid assignment operator." },
        { Return(new Expression("!=", 1, 2)), "Invalid binary operator." },
        { Return((Expression)true + 1), "Binary operators expect numeric variants." },
        { Return(1 + Call("nothing")), "Binary operators expect numeric variants." },
        { If(Call("nothing"), Return(1)), "The rules gave no value where one is needed." },
        { Foreach("x", 5), "foreach x needs a map." },
    };

    /// <summary>
    /// ThrowsAny accepts any type of exception, because the causes have different types and only
    /// the message is compared.
    /// </summary>
    [Theory, MemberData(nameof(Errors))]
    public void Rules_that_cannot_be_evaluated_throw_an_error_that_names_the_cause(Statement statement, string message) =>
        Assert.Equal(message, Assert.ThrowsAny<Exception>(() => Run(statement)).Message);

    /// <summary>
    /// The handlers are searched from hut to building to thing, and the first one that returns a
    /// value decides the result.
    /// </summary>
    [Fact]
    public void Handlers_of_the_instance_run_before_those_of_its_models()
    {
        var script = NewRules();
        script.Model("thing")
            .Event("OnOpen", Change("_player.money", "+=", Var("gift")), Return(1))
            .Event("OnMove", Return(true))
            .Event("OnSell", Return("1"));
        // A check is kept apart from an event of the same name, so FireEvent does not run this
        // condition and FireCheck does not run the handlers.
        script.Model("building", "thing").Check("OnOpen", Require(Var("@level") < 3));
        script.Instance("hut", "building")
            // This handler returns no value, so the model's handler runs next and can read the local variable.
            .Event("OnOpen", Let("gift", 5))
            .Event("OnOpen", Return(false)) // A second handler with the same name never runs.
            .Event("OnMove", Require((Expression)1 - 1));
        engine.SetScript(script);

        // Each call creates a new context, so the variable gift from one event is not visible in
        // the next.
        ExecutionContext Ask(string name) => new("hut", shed, name);
        Assert.True(engine.FireCheck(Ask("OnOpen")));
        Assert.True(engine.FireEvent(Ask("OnOpen")));
        // The handler of hut sets gift to 5 and the one of thing adds it: 100 + 5 = 105. FireCheck
        // before it changed nothing.
        Assert.Equal(105, player.money);
        // Require gives 0 in the handler of hut, which counts as false and keeps the model's
        // Return(true) from running.
        Assert.False(engine.FireEvent(Ask("OnMove")));
        Assert.False(engine.FireEvent(Ask("OnSell"))); // "true" is the only text that counts as true.
        // An event without a handler succeeds.
        Assert.True(engine.FireEvent(Ask("OnNothingKnown")));
        shed.level = 3;
        Assert.False(engine.FireCheck(Ask("OnOpen")));
        Assert.Throws<ArgumentException>(() => engine.FireCheck(new("palace", shed, "OnOpen")));
    }

    /// <summary>
    /// The handler in egg returns no value, so the search goes on to the parent hen and would never
    /// end without a guard. The result 101 shows that the handler ran exactly once.
    /// </summary>
    [Fact]
    public void Circular_models_cause_no_endless_search()
    {
        var script = NewRules();
        script.Model("hen", "egg");
        script.Model("egg", "hen").Event("OnOpen", Change("_player.money", "+=", 1));
        script.Instance("nest", "hen");
        engine.SetScript(script);

        Assert.True(engine.FireEvent(new("nest", null, "OnOpen")));
        Assert.Equal(101, player.money);
        // The instance belongs to egg through its model hen, and the circle does not list it
        // twice.
        Assert.Equal(["nest"], engine.GetAllInstancesOfModel("egg"));
        Assert.Empty(engine.GetAllInstancesOfModel("cock"));
    }

    [Fact]
    public void Constants_are_returned_as_text()
    {
        // The first of two constants with the same name wins, so A is 0.1, kept in single
        // precision as its text shows. B refers to a variable that does not exist, and this fails
        // only when B is read.
        engine.SetScript(NewRules("8.10").Constant("A", 0.1).Constant("A", 2).Constant("B", Var("x")));
        Assert.Equal("0.100000001490116", engine.GetConstant("A"));
        // An undefined constant gives an empty text instead of an exception, and
        // RulesVocabulary.Unanswered relies on that.
        Assert.Equal("", engine.GetConstant("C"));
        Assert.Throws<KeyNotFoundException>(() => engine.GetConstant("B"));
    }

    /// <summary>
    /// The limit is 8.7, which itself is not lower. 8.10 shows that the parts are compared as
    /// numbers, because as text "8.10" would come before "8.7".
    /// </summary>
    [Theory]
    [InlineData("8.6.9", true)]
    [InlineData("8.7", false)]
    [InlineData("8.10", false)]
    public void Versions_are_compared_part_by_part(string version, bool isLower)
    {
        engine.SetScript(NewRules(version));
        Assert.Equal(isLower, engine.IsScriptVersionLowerThanTribeRankingVersion());
    }

    [Fact]
    public void Without_rules_only_variables_of_the_game_can_be_read()
    {
        Assert.Equal(4, engine.GetVariable("_player.level", new()).AsInt);
        Assert.Equal("hut", engine.GetVariable("@name", new("hut")).AsString);
        Assert.Throws<ArgumentException>(() => engine.GetVariable("@price", new("hut")));
        Assert.Throws<InvalidOperationException>(() => engine.GetConstant("A"));
        Assert.Throws<InvalidOperationException>(() => engine.EvaluateFormula("f"));
    }

    [Fact]
    public void RulesVocabulary_finds_names_that_the_rules_do_not_define()
    {
        var rules = NewRules().Constant("BUILDING_ID", "buildingId");
        // RulesVocabulary passes n as 1, so this formula gives 60 and counts as answered.
        rules.Formula("order_delay", Return(Var("n") * 60));
        rules.Instance("league").Set("ranks", ListOf());
        rules.Model("product").Event("OnCreate");
        // Attributes of a model are asked for each of its instances, so a missing one is reported
        // as egg.cost and not as product.cost. Without an instance, none of them would be asked.
        rules.Instance("egg", "product").Set("price", 3);
        rules.Instance("tribe").Event("OnDonate");
        engine.SetScript(rules);

        string[] missing = ["REWARD_RANK", "time_to_gems", "league.leagueList", "egg.cost", "tribe.OnCreate"];
        string[] answered = ["BUILDING_ID", "order_delay", "league.ranks", "egg.price", "tribe.OnDonate"];
        // Intersect keeps the order of the first sequence, so the order in Unanswered does not
        // matter. The answered names are included so that the test fails if one of them is
        // reported by mistake.
        Assert.Equal(missing, missing.Concat(answered).Intersect(RulesVocabulary.Unanswered(engine)));
    }

    /// <summary>
    /// The test searches the texts in the game's code for names that start with "@", and for names that the shipped rules define.
    /// </summary>
    [Fact]
    public void RulesVocabulary_contains_every_name_that_the_game_requests()
    {
        var shipped = SessionTest.GameRules;
        var answered = shipped.Constants.Select(constant => constant.Name).Concat(shipped.Formulas.Select(formula => formula.Name))
            .Concat(shipped.Instances.SelectMany(instance => instance.Attributes).Select(attribute => attribute.Name)).ToHashSet();
        // The pattern needs a character after "@", so a lone "@" is ignored. Except also removes
        // duplicates, so that the message lists each name once.
        string[] unknown = [.. GameCode.Strings().Where(text => text is ['@', _, ..] || answered.Contains(text))
            .Select(text => text.TrimStart('@')).Except(RulesVocabulary.Names)];
        Assert.True(unknown.Length == 0,
            $"Add these names to RulesVocabulary, because the game requests them from the rules: {string.Join(", ", unknown)}");
    }

    [Fact]
    public void Without_a_server_the_rules_are_compiled_from_the_shipped_source()
    {
        var content = Directory.CreateTempSubdirectory("pellorin-content-").FullName;
        Directory.CreateDirectory(Path.Combine(content, "Texts"));
        // The Arabic word shows that text outside ASCII survives reading and compiling.
        File.WriteAllText(Path.Combine(content, "Texts", "script-data"), "const PLACE = \"شهر\";");
        // This is the inherited overload that takes a content folder, not the method above that
        // builds rules. It runs before the controller is added to the open scene.
        Start(content);
        var controller = new AppController();
        App.Scenes.Open.Last().Add(new SceneObject("Session") { controller });

        // Before the connection is set to serverLess, Load leaves the script empty. The second
        // call then compiles the source.
        engine.Load();
        Assert.Null(engine.Script);
        controller.appConfig.connection = AppConfig.Connection.serverLess;
        engine.Load();
        Assert.Equal("شهر", engine.GetConstant("PLACE"));
        Directory.Delete(content, recursive: true);
    }
}
