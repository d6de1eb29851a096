namespace Pellorin.Scripting;

/// <summary>Base class for tests of a session that runs a script program.</summary>
public abstract class JsScriptTest : GameTest
{
    protected JsScriptTest() => App.Scenes.Open.Last().Add(
        new SceneObject("session") { new AppController(), new Localization(), new Player(), new NetworkManager(), new JsScriptEngine() });

    protected static JsScriptEngine Engine => JsScriptEngine.instance!;

    protected static void Install(string program) => Wait(Engine.Initialize(program));

    protected static JsScriptValue Run(string source) => Wait(Engine.ExecuteRawJsAsync(source));

    /// <summary>Returns the value of the source text as JSON, or the message of the error.</summary>
    protected static string Outcome(string source)
    {
        try
        {
            return Run(source).ToJson();
        }
        catch (InvalidOperationException error)
        {
            return error.Message;
        }
    }
}
