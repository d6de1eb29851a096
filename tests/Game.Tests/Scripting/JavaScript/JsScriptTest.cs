using Microsoft.Extensions.Time.Testing;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Players;
using Pellorin.Protocol;
using Pellorin.Ui;

namespace Pellorin.Scripting;

/// <summary>A session with a script program in it.</summary>
public abstract class JsScriptTest
{
    protected JsScriptTest()
    {
        App.Start(new Platform { Clock = new FakeTimeProvider(new(2026, 12, 24, 12, 0, 0, TimeSpan.Zero)) });
        App.Scenes.Register("test", () => []);
        App.Scenes.Load("test");
        App.Frame();
        App.Scenes.Open.Last().Add(
            new SceneObject("session") { new AppController(), new Localization(), new Player(), new NetworkManager(), new JsScriptEngine() });
    }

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

    /// <summary>Runs frames until work on other threads has ended.</summary>
    protected static void Wait(Task task)
    {
        for (var giveUpAt = DateTime.UtcNow.AddSeconds(20); !task.IsCompleted; Thread.Sleep(1))
        {
            App.Frame();
            Assert.True(DateTime.UtcNow < giveUpAt, "The task did not end.");
        }
        task.GetAwaiter().GetResult();
    }

    protected static T Wait<T>(Task<T> task)
    {
        Wait((Task)task);
        return task.Result;
    }
}
