using Xunit.Abstractions;
using Xunit.Sdk;

[assembly: TestCaseOrderer("Pellorin.EndToEnd.FirstCome", "Pellorin.EndToEnd.Tests")]

namespace Pellorin.EndToEnd;

/// <summary>
/// Lets several processes share these tests, since each plays one game at a time: a class belongs to the one that comes to it first, and
/// leaves its name in the folder TEST_TURNS. ./test starts them so.
/// </summary>
public sealed class FirstCome : ITestCaseOrderer
{
    /// <param name="tests">Those of one class.</param>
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
