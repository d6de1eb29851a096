/*
 * Checks that events emitted by a script program reach the static C# events of
 * JsScriptClientEvents. The handlers write what they receive to one list, which the test compares
 * after running the source and one frame.
 */
namespace Pellorin.Scripting;

public class JsScriptClientEventsTests : JsScriptTest
{
    readonly List<string> heard = [];

    /// <summary>
    /// An event can be named by its name or its number, here '3' for TutorialStepCompleted. A wrong
    /// letter case, an unknown number or an event without a handler raises nothing and gives no
    /// error.
    /// </summary>
    [Theory]
    [InlineData("_emitEvent('QuestStateUpdated', { id: 'q1', newState: 'Done' })", "quest q1 Done")]
    [InlineData("_emitEvent('3', { key: 'first' })", "step first")]
    [InlineData("_emitEvent('questStateUpdated', {})", "")]
    [InlineData("_emitEvent('7', {})", "")]
    [InlineData("_emitEvent('QuestRewardCollected')", "")]
    public void Events_of_the_script_program_are_raised_on_the_game_thread(string source, string expected)
    {
        JsScriptClientEvents.QuestStateUpdated += Quest;
        JsScriptClientEvents.QuestStateUpdated += Quest; // The second subscription of the same handler is ignored.
        JsScriptClientEvents.QuestStateUpdated += Gone;
        JsScriptClientEvents.QuestStateUpdated -= Gone;
        JsScriptClientEvents.TutorialStepCompleted += (_, data) => Hear($"step {data["key"]}");
        Install("");

        Run(source);
        App.Frame();

        Assert.Equal(expected, string.Join("; ", heard));
    }

    void Quest(object? sender, Dictionary<string, object?> data) => Hear($"quest {data["id"]} {data["newState"]}");

    void Gone(object? sender, Dictionary<string, object?> data) => Hear("gone");

    void Hear(string what)
    {
        // This runs inside the handler, so it checks the thread that raises the event.
        Assert.True(App.MainThread.IsCurrent);
        heard.Add(what);
    }
}
