using System.Diagnostics;
using Pellorin.Benchmarks;

if (args is [EmptyWindow.Argument])
{
    using var window = new EmptyWindow();
    window.Run();
    return;
}

// dotnet run -c Release --project tests/Benchmarks [NAME ...]
// Runs the benchmarks whose class names begin so, or all.
// Each gets a process of its own, since MonoGame opens one window in its life.
var benchmarks = typeof(IBenchmark).Assembly.GetTypes()
    .Where(type => type.IsClass && type.IsAssignableTo(typeof(IBenchmark)))
    .Where(type => args.Length == 0 || args.Any(name => type.Name.StartsWith(name, StringComparison.OrdinalIgnoreCase))).ToList();
foreach (var benchmark in benchmarks)
{
    if (benchmarks.Count > 1)
    {
        using var process = Process.Start("dotnet", [typeof(IBenchmark).Assembly.Location, benchmark.Name]);
        process.WaitForExit();
        continue;
    }
    Console.WriteLine($"\n{benchmark.Name}");
    ((IBenchmark)Activator.CreateInstance(benchmark)!).Run();
}
