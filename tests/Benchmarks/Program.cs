using Pellorin.Benchmarks;

if (args is [EmptyWindow.Argument])
{
    using var window = new EmptyWindow();
    window.Run();
    return;
}

// dotnet run -c Release --project tests/Benchmarks [NAME ...]
// Runs the benchmarks whose class names begin so, or all.
var benchmarks = typeof(IBenchmark).Assembly.GetTypes()
    .Where(type => type.IsClass && type.IsAssignableTo(typeof(IBenchmark)))
    .Where(type => args.Length == 0 || args.Any(name => type.Name.StartsWith(name, StringComparison.OrdinalIgnoreCase)));
foreach (var benchmark in benchmarks)
{
    Console.WriteLine($"\n{benchmark.Name}");
    ((IBenchmark)Activator.CreateInstance(benchmark)!).Run();
}
