using System.Diagnostics;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Pellorin.Desktop;

/// <summary>The game's window. It provides the engine with graphics, sound and input, and runs frame after frame.</summary>
class MainWindow : Microsoft.Xna.Framework.Game
{
    // A longer time between two frames usually means that the computer was asleep. The limit must be below 5 seconds, because the game
    // would interpret such a gap as a change of the clock.
    static readonly TimeSpan longestGap = TimeSpan.FromSeconds(2);

    static readonly (int Width, int Height) usualSize = (1280, 720);

    readonly Options options;
    readonly Showcase showcase;
    (string FileName, int Shrink)? wantedSnapshot;
    readonly FramePace pace = new();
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

    /// <summary>The number of frames per second, which is lower while the player uses another window.</summary>
    /// <remarks>The game may still be visible behind that window. The rate is lowest while the game is minimized.</remarks>
    static int WantedFrameRate => App.IsPaused ? 10 : App.IsFocused ? App.TargetFrameRate : Math.Min(App.TargetFrameRate, 15);

    /// <summary>The index of the screen that contains the window.</summary>
    int Display => Math.Max(0, SDL_GetWindowDisplayIndex(Window.Handle));

    /// <summary>Raised when the engine has started, before the first frame is drawn.</summary>
    public event Action? Opened;

    /// <summary>Returns the reason why no window can be opened, or null if there is none.</summary>
    /// <remarks>Without a screen, SDL would draw the window in memory, and the game would run there invisibly.</remarks>
    public static string? FindWindowError()
    {
        const uint Video = 0x20;
        if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("SDL_VIDEODRIVER") is { Length: > 0 }
            || SDL_InitSubSystem(Video) == 0 && Marshal.PtrToStringUTF8(SDL_GetCurrentVideoDriver()) is "x11" or "wayland")
            return null;
        var trouble = DesktopDevice.Display == "" ? "there is no display" : $"the display \"{DesktopDevice.Display}\" does not answer";
        return $"The game cannot open a window, because {trouble}. Start the game from your own desktop, or set DISPLAY.";
    }

    /// <summary>Moves the window in front of others. If it is minimized, it is restored first.</summary>
    public void ComeToFront()
    {
        // Only restore a minimized window. A maximized one would become smaller.
        if (App.IsPaused)
            SDL_RestoreWindow(Window.Handle);
        SDL_RaiseWindow(Window.Handle);
    }

    protected override void LoadContent()
    {
        // Some graphics drivers notice the size of a new window only after its first frame. So the first frame is empty.
        GraphicsDevice.Present();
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
            Device = new DesktopDevice(options.Language, fileName => wantedSnapshot = (fileName, 1), Exit),
            OpenNetwork = NonLocalProxy.Open,
            OpenBrokerConnection = () => new MqttConnection(),
            DataFolder = options.DataFolder ?? DesktopDevice.DataFolder,
        });
        Opened?.Invoke();
    }

    protected override void Draw(GameTime gameTime)
    {
        NotifyAfterSleep();
        events.Fill(App.Input);
        if (App.Input.KeysDown.Contains(Key.F9))
            wantedSnapshot = ($"{DateTime.Now:yyyy-MM-dd HH-mm-ss-fff}.png", 2);
        App.Frame();
        events.Follow(App.Ui.Focus);
        // A minimized window is not visible, so it is only drawn for a screenshot.
        if (!App.IsPaused || screenshot != null)
        {
            graphics.Clear();
            App.Draw();
            graphics.Flush();
        }
        if (wantedSnapshot is var (fileName, shrink))
            SnapshotCreator.Take(graphics, fileName, shrink);
        wantedSnapshot = null;
        if (showcase.Follow() && screenshot?.Take(graphics) == true)
            Exit();
    }

    protected override void EndDraw()
    {
        pace.Await(Display, WantedFrameRate);
        if (!App.IsPaused)
            base.EndDraw();
        if (App.FrameCount == 1)
            Log.Info($"The first frame came {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds:0.00} s after the start.");
    }

    protected override void OnExiting(object sender, ExitingEventArgs args)
    {
        Core.Game.End();
        base.OnExiting(sender, args);
    }

    protected override void Dispose(bool disposing)
    {
        screenshot?.Dispose();
        graphics?.Dispose();
        base.Dispose(disposing);
    }

    /// <summary>Returns the initial size of the window, which depends on the size of the screen.</summary>
    /// <remarks>
    /// On a large screen, the window takes two thirds of the screen's width or height. On a small one, it is not larger than the space
    /// beside panels and its own title bar.
    /// </remarks>
    (int Width, int Height) SizeForScreen()
    {
        const int TitleHeight = 40;
        if (SDL_GetDisplayUsableBounds(Display, out var room) != 0)
            return usualSize;
        var scale = Math.Max(1, Math.Min(room.Width / 1.5f / usualSize.Width, room.Height / 1.5f / usualSize.Height));
        int Grow(int length) => (int)MathF.Round(length * scale);
        return (Math.Min(Grow(usualSize.Width), room.Width), Math.Min(Grow(usualSize.Height), room.Height - TitleHeight));
    }

    /// <summary>Notifies the game if the computer was asleep since the last frame.</summary>
    void NotifyAfterSleep()
    {
        var now = DateTime.UtcNow;
        if (now - lastFrameAt > longestGap && !App.IsPaused)
            App.Pause(false);
        lastFrameAt = now;
    }

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_InitSubSystem(uint system);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern nint SDL_GetCurrentVideoDriver();

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_GetWindowDisplayIndex(nint window);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_GetDisplayUsableBounds(int display, out Rectangle room);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_RestoreWindow(nint window);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_RaiseWindow(nint window);

    static MainWindow() => NativeLibrary.SetDllImportResolver(typeof(MainWindow).Assembly, (name, assembly, path) =>
        name != "SDL2" ? 0 : NativeLibrary.Load(
            OperatingSystem.IsWindows() ? "SDL2.dll" : OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib" : "libSDL2-2.0.so.0",
            assembly, path));
}
