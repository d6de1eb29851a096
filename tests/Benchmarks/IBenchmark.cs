using System.Diagnostics;

namespace Pellorin.Benchmarks;

/// <summary>A benchmark. The program finds the classes that implement this interface, and runs them by name.</summary>
interface IBenchmark
{
    void Run();

    /// <summary>
    /// Prints the best time of each action and its ratio to that of the first action. The actions take turns, so that other work of the
    /// machine affects all of them equally.
    /// </summary>
    static void Compare(params (string Name, Action Action)[] actions)
    {
        var best = new double[actions.Length];
        Array.Fill(best, double.MaxValue);
        for (var round = 0; round < 15; round++)
            for (var i = 0; i < actions.Length; i++)
            {
                var start = Stopwatch.GetTimestamp();
                actions[i].Action();
                best[i] = Math.Min(best[i], Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }

        for (var i = 0; i < actions.Length; i++)
            Console.WriteLine($"  {actions[i].Name,-40} {best[i],9:0.00} ms   x {best[i] / best[0]:0.00}");
    }
}
