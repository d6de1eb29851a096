using Xunit.Abstractions;
using Xunit.Sdk;

[assembly: TestCaseOrderer("Pellorin.EndToEnd.UnclaimedClassOrderer", "Pellorin.EndToEnd.Tests")]

namespace Pellorin.EndToEnd;

/// <summary>
/// Distributes the test classes of this project among several test processes, because each process can play only one game at a time.
/// </summary>
/// <remarks>
/// The first process that reaches a class creates a file with the name of the class in the folder TEST_TURNS, and runs its tests. The other
/// processes skip the class. <c>./test</c> sets TEST_TURNS; without it, every test runs.
/// </remarks>
public sealed class UnclaimedClassOrderer : ITestCaseOrderer
{
    /// <param name="tests">The tests of one class.</param>
    public IEnumerable<T> OrderTestCases<T>(IEnumerable<T> tests) where T : ITestCase =>
        Environment.GetEnvironmentVariable("TEST_TURNS") is not { } turns
            || IsFirst(Path.Combine(turns, tests.First().TestMethod.TestClass.Class.Name)) ? tests : [];

    static bool IsFirst(string file)
    {
        try
        {
            File.Open(file, FileMode.CreateNew).Dispose();
            return true;
        }
        catch (IOException) when (File.Exists(file))
        {
            return false;
        }
    }
}
