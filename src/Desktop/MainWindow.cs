using System.Diagnostics;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Pellorin.Desktop;

/// <summary>The game's window: gives the engine its screen, sound and fingers, and calls for one frame after the other.</summary>
class MainWindow : Microsoft.Xna.Framework.Game
{
    // Frames hardly ever stay out for so long, unless the machine slept. The game takes 5 seconds for a clock that was moved.
    static readonly TimeSpan longestGap = TimeSpan.FromSeconds(2);

    static readonly (int Width, int Height) usualSize = (1280, 720);

    readonly Options options;
    readonly Showcase showcase;
    string? wantedSnapshot;
    readonly Stopwatch sinceLastFrame = Stopwatch.StartNew();
    DateTime lastFrameAt = DateTime.UtcNow;
    ScreenGraphics graphics = null!;
    WindowEvents events = null!;
    Screenshot? screenshot;

    public MainWindow(Options options)
    {
        this.options = options;
        showcase = new(options);
        var (width, height) = options.Size ?? (options.Screenshot == null ? SizeForScreen() : usualSize);
        _ = new GraphicsDeviceManager(this)
        {
            GraphicsProfile = GraphicsProfile.HiDef, PreferredBackBufferWidth = width, PreferredBackBufferHeight = height,
        };
        Window.Title = "Pellorin";
        Window.AllowUserResizing = true;
        IsMouseVisible = true;
        IsFixedTimeStep = false;
        InactiveSleepTime = TimeSpan.Zero;
    }

    /// <summary>The engine runs, and shows nothing yet.</summary>
    public event Action? Opened;

    /// <summary>Also from where it was minimised to.</summary>
    public void ComeToFront()
    {
        SDL_RestoreWindow(Window.Handle);
        SDL_RaiseWindow(Window.Handle);
    }

    protected override void LoadContent()
    {
        graphics = new(GraphicsDevice);
        events = new(() => graphics.ScreenSize);
        events.Minimized += App.Pause;
        events.Focused += App.Focus;
        if (options.Screenshot is { } file)
            screenshot = new(file, showcase.Awaited);

        App.Start(new Platform
        {
            Graphics = graphics,
            Sound = new SpeakerSound(),
            Device = new Machine(options.Language, fileName => wantedSnapshot = fileName, Exit),
            DataFolder = options.DataFolder ?? Machine.DataFolder,
        });
        Opened?.Invoke();
    }

    protected override void Draw(GameTime gameTime)
    {
        TellSleep();
        events.Fill(App.Input);
        if (App.Input.KeysDown.Contains(Key.F9))
            wantedSnapshot = $"{DateTime.Now:yyyy-MM-dd HH-mm-ss-fff}.png";
        App.Frame();
        events.Follow(App.Ui.Focus);
        if (!App.IsPaused)
        {
            graphics.Clear();
            App.Draw();
            graphics.Flush();
        }
        if (wantedSnapshot != null)
            SnapshotCreator.Take(graphics, wantedSnapshot);
        wantedSnapshot = null;
        if (showcase.Follow() && screenshot?.Take(graphics) == true)
            Exit();
    }

    protected override void EndDraw()
    {
        if (!App.IsPaused)
            base.EndDraw();
        if (App.FrameCount == 1)
            Log.Info($"The first frame came {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds:0.00} s after the start.");
        // screens set the pace of the frames; a virtual or a hidden one does not
        if (SecondsToNextFrame() is > 0 and var rest)
            Thread.Sleep(TimeSpan.FromSeconds(rest));
        sinceLastFrame.Restart();
    }

    protected override void OnExiting(object sender, ExitingEventArgs args)
    {
        App.Quit();
        Qeltlogger.Flush().Wait(TimeSpan.FromSeconds(1));
        base.OnExiting(sender, args);
    }

    protected override void Dispose(bool disposing)
    {
        screenshot?.Dispose();
        graphics?.Dispose();
        base.Dispose(disposing);
    }

    /// <summary>Two thirds of a large screen; on a small one no more than what panels and the window's title leave.</summary>
    (int Width, int Height) SizeForScreen()
    {
        const int TitleHeight = 40;
        if (SDL_GetDisplayUsableBounds(Math.Max(0, SDL_GetWindowDisplayIndex(Window.Handle)), out var room) != 0)
            return usualSize;
        var scale = Math.Max(1, Math.Min(room.Width / 1.5f / usualSize.Width, room.Height / 1.5f / usualSize.Height));
        int Grow(int length) => (int)MathF.Round(length * scale);
        return (Math.Min(Grow(usualSize.Width), room.Width), Math.Min(Grow(usualSize.Height), room.Height - TitleHeight));
    }

    /// <summary>What is left until the next frame is due: nobody sees a minimised window, and few look at one behind others.</summary>
    double SecondsToNextFrame()
    {
        const int Minimized = 10, Unfocused = 30;
        const double AlmostWhole = 0.05; // 59.94 are told as 59
        var sinceLast = sinceLastFrame.Elapsed.TotalSeconds;
        if (App.IsPaused)
            return 1.0 / Minimized - sinceLast;
        var wanted = App.IsFocused ? App.TargetFrameRate : Math.Min(App.TargetFrameRate, Unfocused);
        _ = SDL_GetCurrentDisplayMode(Math.Max(0, SDL_GetWindowDisplayIndex(Window.Handle)), out var screen);
        // 60 frames on a screen that shows 75 would stutter: each stays for as many of the screen's as the others
        var turns = Math.Floor((double)screen.FrameRate / wanted + AlmostWhole);
        return turns < 1 ? 1.0 / wanted - sinceLast
            : Math.Max(turns / screen.FrameRate - sinceLast, (turns - 1) / screen.FrameRate); // the screen itself waits for the last one
    }

    void TellSleep()
    {
        var now = DateTime.UtcNow;
        if (now - lastFrameAt > longestGap && !App.IsPaused)
            App.Pause(false);
        lastFrameAt = now;
    }

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_GetWindowDisplayIndex(nint window);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_GetDisplayUsableBounds(int display, out Rectangle room);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_GetCurrentDisplayMode(int display, out DisplayMode mode);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_RestoreWindow(nint window);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_RaiseWindow(nint window);

    static MainWindow() => NativeLibrary.SetDllImportResolver(typeof(MainWindow).Assembly, (name, assembly, path) =>
        name != "SDL2" ? 0 : NativeLibrary.Load(
            OperatingSystem.IsWindows() ? "SDL2.dll" : OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib" : "libSDL2-2.0.so.0",
            assembly, path));

    readonly record struct DisplayMode(uint Format, int Width, int Height, int FrameRate, nint Driver);
}
