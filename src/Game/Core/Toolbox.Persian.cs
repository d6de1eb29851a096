namespace Pellorin.Core;

/// <summary>Persian for a display that neither joins letters nor writes from right to left.</summary>
partial class Toolbox
{
    public enum CharState { init, middle, final, isolated }

    const char NonJoiner = '\u200C';
    const char Hamza = '\u0621'; // stands alone, also within words

    /// <summary>The isolated form of each letter. Its final, initial and medial forms follow it in Unicode.</summary>
    static readonly Dictionary<char, char> isolate = new()
    {
        ['\u0621'] = '\uFE80', ['\u0622'] = '\uFE81', ['\u0623'] = '\uFE83', ['\u0626'] = '\uFE89', ['\u0627'] = '\uFE8D', ['\u0628'] = '\uFE8F',
        ['\u067E'] = '\uFB56', ['\u062A'] = '\uFE95', ['\u062B'] = '\uFE99', ['\u062C'] = '\uFE9D', ['\u0686'] = '\uFB7A', ['\u062D'] = '\uFEA1',
        ['\u062E'] = '\uFEA5', ['\u062F'] = '\uFEA9', ['\u0630'] = '\uFEAB', ['\u0631'] = '\uFEAD', ['\u0632'] = '\uFEAF', ['\u0698'] = '\uFB8A',
        ['\u0633'] = '\uFEB1', ['\u0634'] = '\uFEB5', ['\u0635'] = '\uFEB9', ['\u0636'] = '\uFEBD', ['\u0637'] = '\uFEC1', ['\u0638'] = '\uFEC5',
        ['\u0639'] = '\uFEC9', ['\u063A'] = '\uFECD', ['\u0641'] = '\uFED1', ['\u0642'] = '\uFED5', ['\u06A9'] = '\uFB8E', ['\u0643'] = '\uFB8E',
        ['\u06AF'] = '\uFB92', ['\u0644'] = '\uFEDD', ['\u0645'] = '\uFEE1', ['\u0646'] = '\uFEE5', ['\u0648'] = '\uFEED', ['\u0647'] = '\uFEE9',
        ['\u06BE'] = '\uFEE9', ['\u06CC'] = '\uFBFC', ['\u064A'] = '\uFBFC',
    };

    public static bool IsTextPersian(string text) => text.AsSpan().ContainsAnyInRange('\u0600', '\u06FF');

    /// <summary>The letter never joins the next one.</summary>
    public static bool CheckSpecific(char letter) =>
        letter is '\u0622' or '\u0623' or '\u0627' or '\u062F' or '\u0630' or '\u0631' or '\u0632' or '\u0698' or '\u0648';

    /// <summary>A letter's form in a place; what has no forms stays.</summary>
    public static char ReplaceChar(char letter, CharState state)
    {
        if (!isolate.TryGetValue(letter, out var isolated) || letter == Hamza)
            return isolated == 0 ? letter : isolated;
        var joinsNext = state is CharState.init or CharState.middle && !CheckSpecific(letter);
        var joinsPrevious = state is CharState.final or CharState.middle;
        return (char)(isolated + (joinsPrevious ? 1 : 0) + (joinsNext ? 2 : 0));
    }

    /// <summary>The text in the order in which it is displayed, each letter in the form that fits its neighbours.</summary>
    public static string PersianFixer(string text)
    {
        var shaped = new List<char>(text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == NonJoiner)
                continue;
            var joinsPrevious = i > 0 && CanJoin(text[i - 1]) && !CheckSpecific(text[i - 1]);
            var joinsNext = i < text.Length - 1 && CanJoin(text[i + 1]);
            shaped.Add(ReplaceChar(text[i], (joinsPrevious, joinsNext) switch
            {
                (true, true) => CharState.middle,
                (true, false) => CharState.final,
                (false, true) => CharState.init,
                _ => CharState.isolated,
            }));
        }
        shaped.Reverse();

        // what reads from left to right goes back into its order
        for (var start = 0; start < shaped.Count; start++)
        {
            var end = start;
            while (end < shaped.Count && ReadsLeftToRight(shaped[end]))
                end++;
            shaped.Reverse(start, end - start);
            start = end;
        }
        return string.Concat(shaped);
    }

    /// <summary>Persian letters and the marks on them, but no digits.</summary>
    static bool CanJoin(char letter) => letter is > Hamza and < '\u0660' or > '\u066D' and < '\u06DD';

    /// <summary>Latin letters, digits of all kinds, and the halves of signs such as emoji.</summary>
    static bool ReadsLeftToRight(char letter) => char.IsAsciiLetter(letter) || char.IsDigit(letter) || char.IsSurrogate(letter);
}
