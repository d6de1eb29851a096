namespace Pellorin.Core;

/// <summary>Small helpers that the whole game shares.</summary>
public static partial class Toolbox
{
    /// <summary>The value of an arithmetic expression. Whatever else the text is, it fails.</summary>
    public static double EvaluateExpression(string expression) => Arithmetic.Evaluate(expression);
}
