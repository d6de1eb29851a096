namespace Pellorin.Engine;

/// <summary>
/// The running application, with its scenes, user interface, input and frame loop. There is only one at a time in a process.
/// </summary>
public static class App
{
    static readonly HookList<ITouchHook> touches = new(0, static hook => hook.OnTouches());
    static readonly HookList<IFrameHook> frames = new(1, static hook => hook.OnFrame());
    static readonly HookList<ILateFrameHook> lateFrames = new(2, static hook => hook.OnLateFrame());

    static long startedAt;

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

    /// <summary>The time of the current frame, in seconds since the application started.</summary>
    public static double Time { get; private set; }

    /// <summary>The time between the previous frame and the current one, in seconds.</summary>
    public static float DeltaTime { get; private set; }

    public static int FrameCount { get; private set; }

    /// <summary>Whether the window is minimized.</summary>
    public static bool IsPaused { get; private set; }

    /// <summary>Whether the window has the keyboard focus.</summary>
    /// <remarks>Without the focus, the game may draw fewer frames per second.</remarks>
    public static bool IsFocused { get; private set; } = true;

    /// <summary>The number of frames per second that the game needs.</summary>
    /// <remarks>The window may draw some more, so that the screen shows each frame equally long.</remarks>
    public static int TargetFrameRate { get; set; }

    /// <summary>Raised when an application starts, so that static classes can discard the data of the previous one.</summary>
    /// <remarks>A process can run several applications one after the other, as in tests.</remarks>
    public static event Action? Starting;

    /// <summary>Starts a new application on the calling thread, which becomes the game thread.</summary>
    /// <remarks>The previous application is discarded, so that the game behaves as in a new process.</remarks>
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
        SynchronizationContext.SetSynchronizationContext(MainThread);
        Starting?.Invoke();
    }

    /// <summary>
    /// Runs one frame of the game without drawing it: loads requested scenes, handles input, and calls all due timers, frame hooks and
    /// tweens.
    /// </summary>
    public static void Frame()
    {
        // The host program may have set its own context since the last frame. Then awaited code would not resume on the game thread.
        SynchronizationContext.SetSynchronizationContext(MainThread);
        var now = Clock.GetElapsedTime(startedAt).TotalSeconds;
        DeltaTime = (float)(now - Time);
        Time = now;
        FrameCount++;

        // Must come first: objects of a replaced scene would otherwise run once more without the managers that were destroyed in the last
        // frame.
        Scenes.RunLoads();
        MainThread.RunQueue();
        Ui.Answer(Input);
        touches.Call();
        Timers.Run();
        Lifecycle.RunStarts();
        frames.Call();
        Tweens.Run();
        lateFrames.Call();
        Lifecycle.RunDestroys();
        World.Look();
        Input.Clear();
    }

    /// <summary>Draws the current frame: first the game world, then the user interface above it.</summary>
    public static void Draw()
    {
        Painter.Begin();
        World.Draw(Painter);
        Ui.Draw(Painter);
        Painter.End();
    }

    /// <summary>Notifies the game that the window was minimized (true) or restored (false).</summary>
    /// <remarks>After the computer has slept, only false is reported. Losing the keyboard focus is not a pause.</remarks>
    public static void Pause(bool paused)
    {
        IsPaused = paused;
        Tell<IAppPauseHook>(hook => hook.OnAppPause(paused));
    }

    /// <summary>Notifies the game that the window has gained or lost the keyboard focus.</summary>
    public static void Focus(bool focused)
    {
        IsFocused = focused;
        Tell<IAppFocusHook>(hook => hook.OnAppFocus(focused));
    }

    /// <summary>Ends the application: calls the quit hooks of all active objects, and then destroys all scene objects.</summary>
    public static void Quit()
    {
        Tell<IAppQuitHook>(hook => hook.OnAppQuit());
        Scenes.CloseAll();
    }

    internal static void List(Component component)
    {
        touches.Add(component);
        frames.Add(component);
        lateFrames.Add(component);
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
