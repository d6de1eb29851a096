namespace Pellorin.Ui;

/// <summary>Prepares texts for labels.</summary>
public static class TextExtensions
{
    /// <summary>Servers allow fewer.</summary>
    const int LongestName = 30;

    /// <summary>The name of a player or a tribe as it was typed. One that is too long ends in "…": it would cover other things.</summary>
    public static string AsName(this string? name)
    {
        name ??= "";
        var start = string.Concat(name.EnumerateRunes().Take(LongestName));
        return (start.Length < name.Length ? start + "…" : name).AsTyped();
    }

    /// <summary>Shows a Persian text.</summary>
    /// <param name="text">The label.</param>
    /// <param name="s">The text, in reading order and not shaped.</param>
    /// <param name="multilineFixEnabled">Lines are broken where a reader expects it. Without it the text is for one line.</param>
    /// <param name="persianLineWrapOnLegacy">In the other case, lets the lines run upwards, so that broken ones at least follow each other.</param>
    public static void SetPersianText(this Label text, string s, bool multilineFixEnabled, bool persianLineWrapOnLegacy) =>
        text.Text = GetPersianText(text, s, multilineFixEnabled, persianLineWrapOnLegacy);

    /// <inheritdoc cref="SetPersianText"/>
    public static string GetPersianText(this Label text, string s, bool multilineFixEnabled, bool persianLineWrapOnLegacy)
    {
        var runsUpwards = !multilineFixEnabled && persianLineWrapOnLegacy && Toolbox.IsTextPersian(s);
        text.LineSpacing = Math.Abs(text.LineSpacing) * (runsUpwards ? -1 : 1);
        return multilineFixEnabled ? PersianFixer.ForLabel(s) : PersianFixer.Fix(s);
    }

    /// <summary>Shows numbers, with or without words.</summary>
    /// <param name="text">The label.</param>
    /// <param name="numbers">In reading order and not shaped.</param>
    /// <param name="localized">In the digits of the language.</param>
    public static void ShowNumbers(this Label text, string numbers, bool localized = true)
    {
        if (localized && Localization.instance is { } localization)
            numbers = localization.GetNumbers(numbers, extended: false);
        text.Text = Toolbox.IsTextPersian(numbers) ? PersianFixer.ForLabel(numbers) : numbers;
    }

    /// <summary>The form in which a label takes any text: Persian joins, in a Persian game all digits are Persian.</summary>
    internal static string GetDisplayText(this Label text, string s, bool multilineFixEnabled, bool persianLineWrapOnLegacy)
    {
        if (Toolbox.IsTextPersian(s))
            return text.GetPersianText(s, multilineFixEnabled, persianLineWrapOnLegacy);
        text.LineSpacing = Math.Abs(text.LineSpacing);
        return Localization.instance?.shouldReshape == true ? PersianFixer.Fix(s) : s;
    }
}
