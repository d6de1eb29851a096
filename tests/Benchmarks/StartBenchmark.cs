using System.Diagnostics;
using Microsoft.Xna.Framework;

namespace Pellorin.Benchmarks;

/// <summary>
/// Measures the time from the start of the program to the first frame, compared with an empty MonoGame window. Then measures each part of
/// the time until a new player's city is visible.
/// </summary>
sealed class StartBenchmark : IBenchmark
{
    /// <summary>The loading states in the game's log, and the part of the start that ends with each of them.</summary>
    static readonly (string State, string Part)[] parts =
    [
        ("loadingUser", "program, window, loading page"),
        ("playerLoadBegan", "choice of a server"),
        ("startInitPlayer", "sign-up"),
        ("loadingScene", "rules, script program, texts"),
        ("loaded", "the city and its drawings"),
        ("loaderKilled", "end of the loading page"),
    ];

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
                ("the game", () => WaitForFirstFrame(game, "--data", folder)));
            Console.WriteLine("  each part of the start, in seconds after the start of the program");
            var best = Enumerable.Range(0, 7).Select(i => WaitForCity(game, Path.Combine(folder, $"player{i}"))).MinBy(times => times[^1])!;
            foreach (var ((_, part), time, last) in parts.Zip(best, best.Prepend(0)))
                Console.WriteLine($"  {part,-40} {time,9:0.00} s    + {time - last:0.00}");
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Returns the times in seconds at which the game reached each state. The game quits by itself after the screenshot.</summary>
    static double[] WaitForCity(string game, string folder)
    {
        using var process = Start(game, "--data", folder, "--screenshot", Path.Combine(folder, "city.png"));
        var startTime = process.StartTime;
        process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        var log = Directory.GetFiles(Path.Combine(folder, "Log")).SelectMany(File.ReadAllLines).ToList();
        return [.. parts.Select(part => log.First(line => line.Contains($"| {part.State} at ")))
            .Select(line => (DateTime.Parse(line[..line.IndexOf('|')]) - startTime).TotalSeconds)];
    }

    static void WaitForFirstFrame(string program, params string[] arguments)
    {
        using var process = Start(program, arguments);
        while (process.StandardOutput.ReadLine() is { } line && !line.Contains("first frame"))
        {
        }
        process.Kill();
        process.WaitForExit();
    }

    static Process Start(string program, params string[] arguments) =>
        Process.Start(new ProcessStartInfo("dotnet", [program, .. arguments]) { RedirectStandardOutput = true })!;
}

/// <summary>An empty window, which shows how long any game with MonoGame needs to start.</summary>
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
