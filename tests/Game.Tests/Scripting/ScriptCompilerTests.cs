/*
 * Checks ScriptCompiler from both sides: valid source must give the same syntax tree as the one
 * built with the authoring methods, and invalid source must fail with an exact message. Both tests
 * go through Compile, which uses a new compiler for each call.
 */
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Scripting;

public class ScriptCompilerTests
{
    static Script Compile(string source) => new ScriptCompiler().Compile(source);

    [Fact]
    public void Source_text_is_compiled_into_the_expected_syntax_tree()
    {
        var script = Compile("""
            const RATE = 1.5;
            formula cost(n, m) { x = n ^ 2 ^ m; if (x > 10 && n == m) { return 10; } elif (n < m) { x += 1; } else { } return x - 1 - 2; }
            model thing { check OnOpen { assert @level <= 3 || _player.level >= 5; } }
            model building : thing { event OnOpen { foreach (x in items[wood]) { @level = x; } } }
            instance hut : building {
                set price = (1 + 2) * 3;
                set needs = [wood: 2, "many", kind];
                set fee = formula { return @price; };
                event OnOpen { }
            }
            """);

        // The expected tree also fixes how operators group: n ^ 2 ^ m groups from the right, as n
        // ^ (2 ^ m), while x - 1 - 2 groups from the left.
        var expected = NewRules().Constant("RATE", 1.5);
        expected.Formula(
            "cost",
            Let("x", Power(Var("n"), Power(2, Var("m")))),
            If((Var("x") > 10) & Var("n").Is(Var("m")), Return(10)).Elif(Var("n") < Var("m"), Change("x", "+=", 1)).Else(),
            Return(Var("x") - 1 - 2));
        // Formula receives only the statements here, so the argument names are set on the tree
        // afterwards.
        expected.Formulas[0].Arguments = ["n", "m"];
        expected.Model("thing").Check("OnOpen", Require((Var("@level") <= 3) | (Var("_player.level") >= 5)));
        expected.Model("building", "thing").Event("OnOpen", Foreach("x", Var("items[wood]"), Let("@level", Var("x"))));
        // The cast makes C# build an addition of two expressions. Without it, C# would add 1 and 2
        // itself, and the tree would contain the constant 3.
        expected.Instance("hut", "building")
            .Set("price", ((Expression)1 + 2) * 3)
            .Set("needs", MapOf(("wood", 2), (null, "many"), (null, Var("kind"))))
            .Set("fee", Return(Var("@price")))
            .Event("OnOpen");
        // The source states no version, so the expected one is copied to keep it out of the
        // comparison.
        script.Version = expected.Version;
        Assert.Equivalent(expected, script, strict: true);
    }

    [Theory]
    [InlineData("formula f { x = -1; }", "Unexpected <Op,'-'> at line 1")]
    [InlineData("formula f() { }", "Unexpected <RightPar> at line 1")]
    [InlineData("formula f { if (a) { } else if (b) { } }", "Missing open brace at line 1")]
    [InlineData("Model m { }", "Unexpected <Identifier,'Model'> at line 1")]
    [InlineData("model m {", "Missing close brace at line 2")]
    [InlineData("formula f { x = a < b < c; }", "Missing semicolon at line 1")]
    [InlineData("const a = [1,];", "Unexpected <RightBracket> at line 1")]
    [InlineData("instance i { set check = 1; }", "Missing attribute name at line 1")]
    [InlineData("formula f { x = 2e; }", "Unexpected <Unknown,'2e'> at line 1")]
    [InlineData("formula f {\n level2 = 1; }", "Missing assignment operator at line 2")]
    [InlineData("const a = b | c;", "Missing semicolon at line 1")]
    [InlineData("const a = \"open;", "Missing closing quote at line 1")]
    [InlineData("formula f { foreach (x of y) { } }", "Missing in keyword at line 1")]
    public void The_first_syntax_error_is_reported_with_its_line(string source, string message) =>
        Assert.Equal(message, Assert.Throws<FormatException>(() => Compile(source)).Message);
}
