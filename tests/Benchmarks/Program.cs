using System.ComponentModel;
using System.Diagnostics;
using Pellorin.Benchmarks;

if (args is [EmptyWindow.Argument])
{
    using var window = new EmptyWindow();
    window.Run();
    return;
}

// Usage: dotnet run -c Release --project tests/Benchmarks [NAME ...]. Runs the benchmarks whose class names start with one of the names, or
// all. Each benchmark gets its own process, because MonoGame can open only one window in a process.
var benchmarks = typeof(IBenchmark).Assembly.GetTypes()
    .Where(type => type.IsClass && type.IsAssignableTo(typeof(IBenchmark)))
    .Where(type => args.Length == 0 || args.Any(name => type.Name.StartsWith(name, StringComparison.OrdinalIgnoreCase))).ToList();
using var screen = OpenVirtualScreen();
foreach (var benchmark in benchmarks)
{
    if (benchmarks.Count > 1 || screen != null)
    {
        using var process = Process.Start("dotnet", [typeof(IBenchmark).Assembly.Location, benchmark.Name]);
        process.WaitForExit();
        continue;
    }
    Console.WriteLine($"\n{benchmark.Name}");
    ((IBenchmark)Activator.CreateInstance(benchmark)!).Run();
}
screen?.Kill();

// Without a display, windows open but draw nothing. Only processes that start later use the virtual display.
static Process? OpenVirtualScreen()
{
    if (!OperatingSystem.IsLinux()
        || Environment.GetEnvironmentVariable("DISPLAY") + Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") != "")
        return null;
    try
    {
        var screen = Process.Start(new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", "2560x1600x24"])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        })!;
        Environment.SetEnvironmentVariable("DISPLAY", ":" + screen.StandardOutput.ReadLine());
        return screen;
    }
    catch (Win32Exception)
    {
        Console.Error.WriteLine("There is neither a display nor Xvfb, so benchmarks that open a window draw nothing.");
        return null;
    }
}
