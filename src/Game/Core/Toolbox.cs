namespace Pellorin.Core;

/// <summary>Small helpers that the whole game shares.</summary>
public static partial class Toolbox
{
    /// <summary>The value of an arithmetic expression. Whatever else the text is, it fails.</summary>
    public static double EvaluateExpression(string expression) => Arithmetic.Evaluate(expression);

    public static int GetVersionCode(string version) =>
        version.Split('.') is [var a, var b, var c] ? int.Parse(a) * 10000 + int.Parse(b) * 100 + int.Parse(c) : 0;

    public static string GetDeviceOSVersion() => "";

    public static string ConvertDicToKeyValueString(Dictionary<string, string> pairs) =>
        string.Concat(pairs.Select(pair => $"{pair.Key}={pair.Value}&"));

    public static string ConvertDicToKeyValueStringWithEscape(Dictionary<string, string> pairs) =>
        string.Concat(pairs.Select(pair => $"{pair.Key}={Uri.EscapeDataString(pair.Value)}&"));
}
