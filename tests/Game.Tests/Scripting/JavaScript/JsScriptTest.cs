namespace Pellorin.Scripting;

/// <summary>A session with a script program in it.</summary>
public abstract class JsScriptTest : GameTest
{
    protected JsScriptTest() => App.Scenes.Open.Last().Add(
        new SceneObject("session") { new AppController(), new Localization(), new Player(), new NetworkManager(), new JsScriptEngine() });

    protected static JsScriptEngine Engine => JsScriptEngine.instance!;

    protected static void Install(string program) => Wait(Engine.Initialize(program));

    protected static JsScriptValue Run(string source) => Wait(Engine.ExecuteRawJsAsync(source));

    /// <summary>The answer as JSON, or the error's message.</summary>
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
