using Microsoft.Extensions.Time.Testing;

namespace Pellorin.Engine;

/// <summary>Base class for tests of an application without a window. The test advances the application's clock.</summary>
public abstract class TestApp : IDisposable
{
    readonly SynchronizationContext? testRunner = SynchronizationContext.Current;

    protected TestApp()
    {
        App.Start(new Platform { Clock = Clock, Graphics = MakeGraphics(), Sound = MakeSound() });
        App.Scenes.Register("test", () => []);
        App.Scenes.Load("test");
        App.Frame();
        Log.Written += Logged.Add;
    }

    protected FakeTimeProvider Clock { get; } = new();

    /// <summary>The messages that the engine has logged since the start of the test.</summary>
    protected List<LogEntry> Logged { get; } = [];

    /// <summary>Creates the graphics of the application. Tests that check the drawn image override this method.</summary>
    protected virtual IGraphics MakeGraphics() => new NoGraphics();

    protected virtual ISoundOutput MakeSound() => new NoSound();

    protected static Scene Scene => App.Scenes.Open.Last();

    /// <summary>Advances the clock in frames of a sixtieth of a second, or in a single frame.</summary>
    protected void Pass(double seconds, bool inOneFrame = false)
    {
        var frames = inOneFrame ? 1 : Math.Max(1, (int)Math.Round(seconds * 60));
        for (var i = 0; i < frames; i++)
        {
            Clock.Advance(TimeSpan.FromSeconds(seconds / frames));
            App.Frame();
        }
    }

    /// <summary>
    /// Restores the test runner's synchronization context. Otherwise the runner's next await would wait for a frame that never runs.
    /// </summary>
    public virtual void Dispose()
    {
        Log.Written -= Logged.Add;
        SynchronizationContext.SetSynchronizationContext(testRunner);
        GC.SuppressFinalize(this);
    }
}
