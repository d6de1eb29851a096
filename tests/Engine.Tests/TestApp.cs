using Microsoft.Extensions.Time.Testing;

namespace Pellorin.Engine;

/// <summary>An application without a window, on a clock that the test moves.</summary>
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

    /// <summary>What the engine logged since the test began.</summary>
    protected List<LogEntry> Logged { get; } = [];

    /// <summary>What a test that looks at the picture replaces.</summary>
    protected virtual IGraphics MakeGraphics() => new NoGraphics();

    protected virtual ISoundOutput MakeSound() => new NoSound();

    protected static Scene Scene => App.Scenes.Open.Last();

    /// <summary>Lets time pass in frames of a sixtieth of a second, or in one frame of the given length.</summary>
    protected void Pass(double seconds, bool inOneFrame = false)
    {
        var frames = inOneFrame ? 1 : Math.Max(1, (int)Math.Round(seconds * 60));
        for (var i = 0; i < frames; i++)
        {
            Clock.Advance(TimeSpan.FromSeconds(seconds / frames));
            App.Frame();
        }
    }

    /// <summary>Gives the thread back: the test runner's next await would wait for a frame that never comes.</summary>
    public virtual void Dispose()
    {
        Log.Written -= Logged.Add;
        SynchronizationContext.SetSynchronizationContext(testRunner);
        GC.SuppressFinalize(this);
    }
}
