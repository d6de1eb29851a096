/*
 * Checks that the static methods of JsScript and its nested classes call the script functions with
 * the matching names. Reflection lists the methods, and their class names and method names form
 * paths such as "A.B.c". From these paths the test generates a program whose functions report
 * their own path and arguments, and then calls each method and compares the answer.
 */
using System.Reflection;

namespace Pellorin.Scripting;

public class JsScriptTests : JsScriptTest
{
    [Fact]
    public void Every_operation_calls_the_function_of_its_own_name_with_its_arguments_in_order()
    {
        // The generated program first creates the objects, outer before inner, and then the
        // functions. Distinct matters: a second "A = {}" would throw away an "A.B" that was
        // already created.
        var operations = Operations(typeof(JsScript), "").ToList();
        Assert.Equal(52, operations.Count);
        // A program in which every function returns its own path and its arguments.
        Install(string.Join('\n', operations.SelectMany(operation => Groups(operation.Path)).Distinct()
            .Select(group => $"globalThis.{group} = {{}};"))
            + string.Join('\n', operations.Select(operation =>
                $"globalThis.{operation.Path} = (...all) => ['{operation.Path}', ...all];")));

        foreach (var (path, method) in operations)
        {
            // The arguments are 0, 1, 2 and so on, so that swapped or lost arguments show in the
            // answer.
            var arguments = method.GetParameters().Select((_, i) => (object)i).ToArray();
            var answer = Wait((Task<JsScriptValue>)method.Invoke(null, arguments)!);
            Assert.Equal([path, .. arguments.Select(argument => argument.ToString()!)], answer.Items.Select(item => item.ToString()));
        }
    }

    [Fact]
    public void Failures_of_an_operation_are_reported_by_its_task()
    {
        Install("");

        Assert.StartsWith("Error while executing JS: ", Assert.ThrowsAny<Exception>(() => Wait(JsScript.initAsync())).Message);
        // Without a program, the engine's own ExecuteFunctionAsync throws at once, but the
        // operation must still return a task. Its Exception is read without waiting, so the task
        // has to have failed already.
        Wait(JsScriptEngine.Stop());
        Assert.Equal("JsScriptEngine is not initialized yet.", JsScript.initAsync().Exception!.InnerException!.Message);
    }

    /// <summary>
    /// Adds the name of each nested class to the prefix and descends into it. GetNestedTypes
    /// returns only public classes, so operations in other classes would not be tested.
    /// </summary>
    static IEnumerable<(string Path, MethodInfo Method)> Operations(Type group, string prefix) =>
        group.GetMethods(BindingFlags.Public | BindingFlags.Static).Select(method => (prefix + Strip(method.Name), method))
            .Concat(group.GetNestedTypes().SelectMany(inner => Operations(inner, $"{prefix}{inner.Name}.")));

    static string Strip(string name) => name.EndsWith("Async", StringComparison.Ordinal) ? name[..^5] : name;

    /// <summary>Returns the objects that contain a function, such as "A" and "A.B" for "A.B.c".</summary>
    static IEnumerable<string> Groups(string path) =>
        Enumerable.Range(0, path.Length).Where(i => path[i] == '.').Select(i => path[..i]);
}
