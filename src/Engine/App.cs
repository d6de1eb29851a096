namespace Pellorin.Engine;

/// <summary>The running application: one at a time in a process. Everything of the engine is reached from here.</summary>
public static class App
{
    static readonly HookList<ITouchHook> touches = new(0, static hook => hook.OnTouches());
    static readonly HookList<IFixedHook> fixedSteps = new(1, static hook => hook.OnFixedStep());
    static readonly HookList<IFrameHook> frames = new(2, static hook => hook.OnFrame());
    static readonly HookList<ILateFrameHook> lateFrames = new(3, static hook => hook.OnLateFrame());

    const double FixedInterval = 0.02;

    static long startedAt;
    static double nextFixedStep;

    public static Platform Platform { get; private set; } = new();
    public static TimeProvider Clock => Platform.Clock;
    public static Preferences Preferences { get; private set; } = new(Platform.DataFolder);
    public static InputState Input { get; private set; } = new();
    public static MainThread MainThread { get; private set; } = new();
    public static Scenes Scenes { get; private set; } = new();
    public static Tweens Tweens { get; private set; } = new();
    public static UserInterface Ui { get; private set; } = new();
    public static World World { get; private set; } = new();
    public static Painter Painter { get; private set; } = new(Platform.Graphics);
    internal static Timers Timers { get; private set; } = new();

    /// <summary>Seconds from the start to this frame.</summary>
    public static double Time { get; private set; }

    /// <summary>Seconds from the last frame to this one.</summary>
    public static float DeltaTime { get; private set; }

    public static int FrameCount { get; private set; }

    /// <summary>The window is minimised.</summary>
    public static bool IsPaused { get; private set; }

    /// <summary>The window has the keys. Behind others it may show fewer frames.</summary>
    public static bool IsFocused { get; private set; } = true;

    /// <summary>So many frames a second are enough. Some more come where the screen shows them more evenly.</summary>
    public static int TargetFrameRate { get; set; }

    /// <summary>A new application begins: static classes drop what they kept of the one before.</summary>
    public static event Action? Starting;

    /// <summary>Starts anew, as good as a new process; the calling thread becomes the game thread.</summary>
    public static void Start(Platform platform)
    {
        Scenes.CloseAll();
        Lifecycle.Reset();
        Platform = platform;
        Preferences = new(platform.DataFolder);
        Input = new();
        MainThread = new();
        Scenes = new();
        Tweens = new();
        World = new();
        Ui = new();
        Timers = new();
        Painter = new(platform.Graphics);
        startedAt = Clock.GetTimestamp();
        Time = DeltaTime = FrameCount = 0;
        IsPaused = false;
        IsFocused = true;
        TargetFrameRate = 150;
        nextFixedStep = 0;
        SynchronizationContext.SetSynchronizationContext(MainThread);
        Starting?.Invoke();
    }

    public static void Frame()
    {
        SynchronizationContext.SetSynchronizationContext(MainThread); // a host may have put its own there
        var now = Clock.GetElapsedTime(startedAt).TotalSeconds;
        DeltaTime = (float)(now - Time);
        Time = now;
        FrameCount++;

        Scenes.RunLoads(); // first: what is left of replaced scenes would run without what has ended already
        MainThread.RunQueue();
        Ui.Answer(Input);
        touches.Call();
        Timers.Run();
        Lifecycle.RunStarts();
        RunFixedSteps();
        frames.Call();
        Tweens.Run();
        lateFrames.Call();
        Lifecycle.RunDestroys();
        World.Look();
        Input.Clear();
    }

    /// <summary>Draws the picture of this frame.</summary>
    public static void Draw()
    {
        Painter.Begin();
        World.Draw(Painter);
        Ui.Draw(Painter);
        Painter.End();
    }

    /// <summary>Minimised, and back; a lost focus is no pause. After the machine slept there is an end without a beginning.</summary>
    public static void Pause(bool paused)
    {
        IsPaused = paused;
        Tell<IAppPauseHook>(hook => hook.OnAppPause(paused));
    }

    public static void Focus(bool focused)
    {
        IsFocused = focused;
        Tell<IAppFocusHook>(hook => hook.OnAppFocus(focused));
    }

    /// <summary>Ends the application: everybody is told, then everything is destroyed.</summary>
    public static void Quit()
    {
        Tell<IAppQuitHook>(hook => hook.OnAppQuit());
        Scenes.CloseAll();
    }

    internal static void List(Component component)
    {
        touches.Add(component);
        fixedSteps.Add(component);
        frames.Add(component);
        lateFrames.Add(component);
    }

    static void RunFixedSteps()
    {
        // after a long gap only the last steps are made up for
        nextFixedStep = Math.Max(nextFixedStep, Time - 10 * FixedInterval);
        for (; nextFixedStep <= Time; nextFixedStep += FixedInterval)
            fixedSteps.Call();
    }

    static void Tell<T>(Action<T> call) where T : class
    {
        foreach (var hook in Scenes.FindAll<T>().ToList())
        {
            try
            {
                call(hook);
            }
            catch (Exception error)
            {
                Log.Error(error, hook);
            }
        }
    }
}
