using System.ComponentModel;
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

// Without a display, windows open and draw nothing. Only processes that begin later see this one.
static Process? OpenVirtualScreen()
{
    if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("DISPLAY") + Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") != "")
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
        Console.Error.WriteLine("No display here, and no Xvfb, which would be one: what opens a window draws nothing.");
        return null;
    }
}
