using System.Diagnostics;
using Microsoft.Xna.Framework;

namespace Pellorin.Benchmarks;

/// <summary>
/// From the start of the game's program to its first frame, and until a new player's city has been seen and saved, against an
/// empty MonoGame window.
/// </summary>
sealed class StartBenchmark : IBenchmark
{
    public void Run()
    {
        var game = Path.Combine(AppContext.BaseDirectory, "../../../../../src/Desktop/bin/play/Pellorin.Desktop.dll");
        if (!File.Exists(game))
            throw new FileNotFoundException("./play has not built the game yet", game);
        var empty = Path.Combine(AppContext.BaseDirectory, "Pellorin.Benchmarks.dll");
        var folder = Directory.CreateTempSubdirectory("pellorin-benchmark-").FullName;
        try
        {
            IBenchmark.Compare(
                ("empty window", () => WaitForFirstFrame(empty, EmptyWindow.Argument)),
                ("the game", () => WaitForFirstFrame(game, "--data", folder)),
                ("its city", () => WaitForCity(game, folder)));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    static void WaitForCity(string game, string folder)
    {
        var data = Path.Combine(folder, Guid.NewGuid().ToString("N"));
        using var process = Process.Start(new ProcessStartInfo("dotnet", [game, "--data", data, "--screenshot", Path.Combine(data, "city.png")])
        {
            RedirectStandardOutput = true,
        })!;
        process.StandardOutput.ReadToEnd();
        process.WaitForExit();
    }

    static void WaitForFirstFrame(string program, params string[] arguments)
    {
        using var process = Process.Start(new ProcessStartInfo("dotnet", [program, .. arguments])
        {
            RedirectStandardOutput = true,
        })!;
        while (process.StandardOutput.ReadLine() is { } line && !line.Contains("first frame"))
        {
        }
        process.Kill();
        process.WaitForExit();
    }
}

/// <summary>What any game made with MonoGame needs to start.</summary>
sealed class EmptyWindow : Microsoft.Xna.Framework.Game
{
    public const string Argument = "--empty-window";

    public EmptyWindow() => _ = new GraphicsDeviceManager(this) { PreferredBackBufferWidth = 1280, PreferredBackBufferHeight = 720 };

    protected override void EndDraw()
    {
        base.EndDraw();
        Console.WriteLine("first frame");
    }
}
