/*
 * Counts how many game frames a script needs for 20,000 reads of a value. Run starts a session
 * scene, gives the script engine a helper function named read, and then executes three scripts in
 * turn. It drives App.Frame itself until the job of a script is completed.
 */
using System.Diagnostics;

namespace Pellorin.Benchmarks;

/// <summary>
/// Measures how often the script program can read a value of the running game in each frame, and how long these frames take.
/// </summary>
sealed class LiveGameBenchmark : IBenchmark
{
    public void Run()
    {
        App.Start(new Platform());
        App.Scenes.Register("test", () =>
            [new SceneObject("session") { new AppController(), new Player(), new NetworkManager(), new JsScriptEngine() }]);
        App.Scenes.Load("test");
        App.Frame();
        var engine = JsScriptEngine.instance!;
        var load = engine.Initialize(
            "var other = { money: 1 }; function read(from, times) { let sum = 0; while (times--) sum += from.money; return sum }");
        while (!load.IsCompleted)
            App.Frame();

        // The plain script object is the base for comparison, and the repeated source shows
        // whether a second run over the player differs from the first.
        foreach (var source in new[] { "read(other, 20000)", "read(_player, 20000)", "read(_player, 20000)" })
        {
            var job = engine.ExecuteRawJsAsync(source);
            var frames = new List<double>();
            var all = Stopwatch.StartNew();
            while (!job.IsCompleted)
            {
                var start = Stopwatch.GetTimestamp();
                App.Frame();
                frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                // The pause counts towards the total time but not towards the frame times.
                Thread.Sleep(14);
            }
            frames.Sort();
            Console.WriteLine($"  {source,-25} {all.ElapsedMilliseconds,5} ms, {20000 / frames.Count,5} reads a frame; "
                + $"frames: median {frames[frames.Count / 2]:0.00} ms, longest {frames[^1]:0.00} ms");
        }
    }
}
