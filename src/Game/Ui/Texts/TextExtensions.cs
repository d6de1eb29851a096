namespace Pellorin.Ui;

/// <summary>Extension methods that prepare texts for labels.</summary>
public static class TextExtensions
{
    /// <summary>The maximum number of characters of a displayed name.</summary>
    /// <remarks>The server's limit for names is lower.</remarks>
    const int LongestName = 30;

    /// <summary>Returns the name of a player or tribe in the form that a label displays, shortened if the name is too long.</summary>
    /// <remarks>The name appears exactly as it was typed. A shortened name ends in "…". Longer names would cover other elements.</remarks>
    public static string AsName(this string? name)
    {
        name ??= "";
        var start = string.Concat(name.EnumerateRunes().Take(LongestName));
        return (start.Length < name.Length ? start + "…" : name).AsTyped();
    }

    /// <summary>Displays a Persian text in a label.</summary>
    /// <param name="s">The text in reading order, with separate letters.</param>
    /// <param name="multilineFixEnabled">
    /// Whether the lines are in the correct order when the text wraps. If false, the text should fit into a single line.
    /// </param>
    /// <param name="persianLineWrapOnLegacy">
    /// Whether the lines run from bottom to top if <paramref name="multilineFixEnabled"/> is false. A text that wraps is then still
    /// readable.
    /// </param>
    public static void SetPersianText(this Label text, string s, bool multilineFixEnabled, bool persianLineWrapOnLegacy) =>
        text.Text = GetPersianText(text, s, multilineFixEnabled, persianLineWrapOnLegacy);

    /// <summary>
    /// Returns a Persian text in the form that a label displays, and adjusts the line spacing of the label. The two options determine the
    /// order of the lines if the text wraps.
    /// </summary>
    public static string GetPersianText(this Label text, string s, bool multilineFixEnabled, bool persianLineWrapOnLegacy)
    {
        var runsUpwards = !multilineFixEnabled && persianLineWrapOnLegacy && Toolbox.IsTextPersian(s);
        text.LineSpacing = Math.Abs(text.LineSpacing) * (runsUpwards ? -1 : 1);
        return multilineFixEnabled ? PersianFixer.ForLabel(s) : PersianFixer.Fix(s);
    }

    /// <summary>
    /// Sets the text of a label, and replaces its digits with the digits of the player's language if <paramref name="localized"/> is true.
    /// </summary>
    /// <param name="numbers">The text in reading order, with separate letters.</param>
    public static void ShowNumbers(this Label text, string numbers, bool localized = true)
    {
        if (localized && Localization.instance is { } localization)
            numbers = localization.GetNumbers(numbers, extended: false);
        text.Text = Toolbox.IsTextPersian(numbers) ? PersianFixer.ForLabel(numbers) : numbers;
    }

    /// <summary>
    /// Returns a text in any language in the form that a label displays. The two options determine the order of the lines if a Persian text
    /// wraps.
    /// </summary>
    /// <remarks>Persian letters are joined, and a Persian or Arabic game gets its own digits.</remarks>
    internal static string GetDisplayText(this Label text, string s, bool multilineFixEnabled, bool persianLineWrapOnLegacy)
    {
        if (Toolbox.IsTextPersian(s))
            return text.GetPersianText(s, multilineFixEnabled, persianLineWrapOnLegacy);
        text.LineSpacing = Math.Abs(text.LineSpacing);
        return Localization.instance?.shouldReshape == true ? PersianFixer.Fix(s) : s;
    }
}
