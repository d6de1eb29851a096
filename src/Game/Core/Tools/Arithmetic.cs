using System.Runtime.CompilerServices;

namespace Pellorin.Core;

/// <summary>Calculates texts such as "2*(3.5-1)". It knows numbers, the signs + - * / and parentheses, and refuses all else.</summary>
struct Arithmetic
{
    readonly string _text;
    int _position;

    Arithmetic(string text) => _text = text;

    public static double Evaluate(string text)
    {
        var reader = new Arithmetic(text);
        var result = reader.Sum();
        return reader._position == text.Length ? result : throw reader.Unexpected();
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
        var start = _position;
        SkipDigits();
        if (Next == '.')
            _position++;
        SkipDigits();
        if (_position > start && Next is 'e' or 'E')
        {
            _position++;
            if (Next is '+' or '-')
                _position++;
            SkipDigits();
        }
        if (!double.TryParse(_text.AsSpan(start, _position - start), out var number))
            throw Unexpected();
        SkipSpace();
        return number;
    }

    readonly char Next => _position < _text.Length ? _text[_position] : '\0';

    bool Take(char sign)
    {
        SkipSpace();
        if (Next != sign)
            return false;
        _position++;
        SkipSpace();
        return true;
    }

    void SkipDigits()
    {
        while (char.IsAsciiDigit(Next))
            _position++;
    }

    void SkipSpace()
    {
        while (char.IsWhiteSpace(Next))
            _position++;
    }

    readonly FormatException Unexpected() => new($"\"{_text}\" cannot be calculated: see character {_position + 1}.");
}
