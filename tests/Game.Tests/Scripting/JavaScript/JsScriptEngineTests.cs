/*
 * Checks the life of a script program in JsScriptEngine: installing it, running source text and
 * functions as jobs, replacing it and stopping it. Initialize and the Execute methods return
 * tasks, and the tests wait for them through Install, Run and Outcome of the base class. Several
 * tests leave tasks unawaited on purpose, so that jobs overlap with the installation of the next
 * program.
 */
namespace Pellorin.Scripting;

public class JsScriptEngineTests : JsScriptTest
{
    /// <summary>
    /// The copy follows JSON: functions and undefined members are left out, undefined array items
    /// become null, and getters are evaluated. A reference back to an enclosing object is dropped,
    /// but the two equal twins stay. The nested list takes only 18 small arrays in memory, but a
    /// full copy would have 8^18 innermost places, so the limit on parts must stop the copying
    /// early.
    /// </summary>
    [Theory]
    [InlineData("add(1, 2)", "3")]
    [InlineData("'a' + 'b'", "\"ab\"")]
    [InlineData("[1, 'x', null, undefined, [true]]", "[1,\"x\",null,null,[true]]")]
    [InlineData("({ a: 1, f() {}, b: undefined, get c() { return 3 } })", "{\"a\":1,\"c\":3}")]
    [InlineData("1e21", "1e+21")]
    [InlineData("[1, 2].map(x => x * 2)", "[2,4]")]
    [InlineData("var ring = { name: 'ring', twins: [{}, {}] }; ring.self = ring; ring", "{\"name\":\"ring\",\"twins\":[{},{}]}")]
    [InlineData("throw new Error('no')", "Error while executing JS: no")]
    [InlineData("missing()", "Error while executing JS: missing is not defined")]
    [InlineData("function count(n) { return n && 1 + count(n - 1) } count(3000)", "3000")]
    [InlineData("function deep() { return deep() + 1 } deep()", "Error while executing JS: Maximum call stack size exceeded")]
    [InlineData("var list = []; for (let i = 0; i < 18; i++) list = Array(8).fill(list); list",
        "Error while executing JS: The answer has more than 100000 parts.")]
    [InlineData("typeof System + typeof importNamespace + typeof _player.GetType + typeof _player.SceneObject",
        "\"undefinedundefinedundefinedundefined\"")]
    public void Executing_source_text_returns_a_copy_of_its_value_or_an_error(string source, string outcome)
    {
        Install("function add(a, b) { return a + b }");

        Assert.Equal(outcome, Outcome(source));
        Assert.Equal("3", Outcome("add(1, 2)")); // The script thread must continue to work after every kind of error.
    }

    [Fact]
    public void Arguments_reach_script_functions_unchanged()
    {
        Install("function echo(...all) { return all }");

        // Quotes, a backslash, line breaks (U+2028 is one in Unicode) and characters outside ASCII
        // would be damaged if the text were put into source code without correct escaping.
        var text = "\"quoted\" \\ متن \u2028 \n 🏙";
        var answer = Wait(Engine.ExecuteFunctionAsync("echo", text, 5, null, new Dictionary<string, int> { ["a"] = 1 }));

        Assert.Equal(text, answer[0].AsString());
        Assert.Equal("[5,null,{\"a\":1}]", Wait(Engine.ExecuteFunctionAsync("echo", 5, null, new { a = 1 })).ToJson());
    }

    [Fact]
    public void Without_a_program_calls_fail_at_once()
    {
        Wait(JsScriptEngine.Stop());

        // The two methods fail differently: this one throws during the call, before there is a
        // task, while ExecuteRawJsAsync returns a task that has already failed.
        Assert.Throws<JsScriptEngine.JsScriptEngineNotInitializedException>(() => { _ = Engine.ExecuteFunctionAsync("init"); });
        Assert.True(Engine.ExecuteRawJsAsync("1").IsFaulted);
    }

    [Fact]
    public void After_a_program_failed_to_load_calls_report_its_error_until_the_next_one()
    {
        // Install itself does not throw here. The error of the program is kept and becomes the
        // inner exception of later calls.
        Install("throw new Error('broken')");

        var error = Assert.Throws<JsScriptEngine.JsScriptEngineNotInitializedException>(() => Run("1"));
        Assert.Equal("broken", error.InnerException!.Message);

        Install("var x = 7");
        Assert.Equal("7", Outcome("x"));
    }

    [Fact]
    public void A_new_program_stops_an_endless_job_and_fails_all_waiting_jobs()
    {
        Install("var x = 'old'");
        var endless = Engine.ExecuteRawJsAsync("while (true);");
        var waiting = Engine.ExecuteRawJsAsync("x");

        var install = Engine.Initialize("var x = 'new'");
        // This job is requested after Initialize was called but before the new program is ready.
        // It fails like the older jobs and does not run in the new program.
        var between = Engine.ExecuteRawJsAsync("x");
        Wait(install);

        // Reading job.Exception without waiting works only because the three jobs have failed by
        // the time the installation is complete.
        Assert.All([endless, waiting, between],
            job => Assert.StartsWith("Error while executing JS: ", job.Exception!.InnerException!.Message));
        Assert.Equal("\"new\"", Outcome("x"));
        Assert.False(JsScriptEngine.IsBusy);
    }

    [Fact]
    public void Of_two_programs_installed_at_once_only_the_last_one_runs()
    {
        Install("var x = 0");

        // The task of the replaced installation also has to end without an error, or WhenAll would
        // throw.
        Wait(Task.WhenAll(Engine.Initialize("var x = 1"), Engine.Initialize("var x = 2")));

        Assert.Equal("2", Outcome("x"));
    }

    [Fact]
    public void The_script_program_receives_game_events_one_by_one_in_order()
    {
        Install("var heard = []; var Player = { networkEventAdded(event) { heard.push(event) } }");

        foreach (var number in (long[])[1, 2, 3])
            Engine.NetworkManager_EventAdded(NetworkManager.instance!, new(new()
            {
                Type = "OnMove", Timestamp = 9, SequenceNumber = number, Parameters = new() { ["x"] = "\"" },
            }));

        // Events may need several frames to arrive. The limit of 100 frames turns a lost event
        // into a failed assertion instead of an endless loop.
        for (var i = 0; i < 100 && Outcome("heard.length") != "3"; i++)
            App.Frame();
        Assert.Equal("[1,2,3]", Outcome("heard.map(event => event.SequenceNumber)"));
        Assert.Equal("""{"Type":"OnMove","Timestamp":9,"Parameters":{"x":"\""},"SequenceNumber":3}""", Outcome("heard[2]"));
    }
}
