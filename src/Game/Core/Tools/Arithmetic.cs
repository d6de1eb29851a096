/*
 * Evaluates arithmetic by recursive descent in one pass, without building a tree. Evaluate starts
 * Sum, which calls Product, which calls Factor, so the deeper methods bind tighter; Factor returns
 * to Sum for parentheses. They all advance the shared position and leave it past any spaces after
 * what they read.
 */
using System.Runtime.CompilerServices;

namespace Pellorin.Core;

/// <summary>Calculates the value of a text such as "2*(3.5-1)".</summary>
/// <remarks>Supports numbers, the signs + - * / and parentheses. Throws an exception for any other text.</remarks>
struct Arithmetic
{
    readonly string text;
    int position;

    Arithmetic(string text) => this.text = text;

    public static double Evaluate(string text)
    {
        var reader = new Arithmetic(text);
        var result = reader.Sum();
        // Sum stops at the first character it cannot use, so the 3 in "2 3" is rejected only here.
        return reader.position == text.Length ? result : throw reader.Unexpected();
    }

    double Sum()
    {
        var result = Product();
        while (true)
            if (Take('+'))
                result += Product();
            else if (Take('-'))
                result -= Product();
            else
                return result;
    }

    /// <summary>
    /// Works from left to right, so 8/4/2 is 1. Dividing by zero gives infinity or NaN, not an
    /// exception.
    /// </summary>
    double Product()
    {
        var result = Factor();
        while (true)
            if (Take('*'))
                result *= Factor();
            else if (Take('/'))
                result /= Factor();
            else
                return result;
    }

    double Factor()
    {
        // Signs and parentheses recurse, so very deep nesting throws here instead of overflowing
        // the stack, which would end the process.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        if (Take('-'))
            return -Factor();
        if (Take('+'))
            return Factor();
        if (!Take('('))
            return Number();
        var result = Sum();
        return Take(')') ? result : throw Unexpected();
    }

    double Number()
    {
        var start = position;
        SkipDigits();
        if (Next == '.')
            position++;
        SkipDigits();
        if (position > start && Next is 'e' or 'E')
        {
            position++;
            if (Next is '+' or '-')
                position++;
            SkipDigits();
        }
        if (!double.TryParse(text.AsSpan(start, position - start), out var number))
            throw Unexpected();
        SkipSpace();
        return number;
    }

    /// <summary>
    /// The '\0' at the end is no digit, space or sign, so the loops stop there without checking the
    /// length.
    /// </summary>
    readonly char Next => position < text.Length ? text[position] : '\0';

    bool Take(char sign)
    {
        SkipSpace();
        if (Next != sign)
            return false;
        position++;
        SkipSpace();
        return true;
    }

    void SkipDigits()
    {
        while (char.IsAsciiDigit(Next))
            position++;
    }

    void SkipSpace()
    {
        while (char.IsWhiteSpace(Next))
            position++;
    }

    readonly FormatException Unexpected() => new($"\"{text}\" cannot be calculated: see character {position + 1}.");
}
