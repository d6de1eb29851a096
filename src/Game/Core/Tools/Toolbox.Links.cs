using System.Buffers;
using System.Globalization;
using System.Text;

namespace Pellorin.Core;

/// <summary>
/// Helper methods that the whole game shares. This part of the class creates form data for the server and reads the parameters of links.
/// </summary>
partial class Toolbox
{
    static readonly SearchValues<byte> escapedSigns = SearchValues.Create("@&;:<>=?'/\\!#%+$,{}|^[]`\""u8);

    /// <summary>Joins names and values to form data for a request, such as "a=1&amp;b=2&amp;", without escaping the values.</summary>
    /// <remarks>This is for values that need no escaping or are already escaped.</remarks>
    public static string ConvertDicToKeyValueString(Dictionary<string, string> pairs) =>
        string.Concat(pairs.Select(pair => $"{pair.Key}={pair.Value}&"));

    /// <summary>Joins names and values to form data for a request, such as "a=1&amp;b=2&amp;", and escapes the values.</summary>
    public static string ConvertDicToKeyValueStringWithEscape(Dictionary<string, string> pairs) =>
        string.Concat(pairs.Select(pair => $"{pair.Key}={EscapeURL(pair.Value)}&"));

    /// <summary>Escapes a value for form data in the way that the server expects, such as "%40" for "@".</summary>
    /// <remarks>.NET's own methods escape a different set of characters.</remarks>
    internal static string EscapeURL(string text)
    {
        var result = new StringBuilder(text.Length);
        foreach (var value in Encoding.UTF8.GetBytes(text))
            if (value == ' ')
                result.Append('+');
            else if (value is < 0x20 or > 0x7E || escapedSigns.Contains(value))
                result.Append($"%{value:x2}");
            else
                result.Append((char)value);
        return result.ToString();
    }

    /// <summary>
    /// Replaces the escape sequences in a link, such as "%20", with their characters. Returns an empty text if one of them is invalid.
    /// </summary>
    public static string TryToUnescapeURL(string text)
    {
        try
        {
            return UnescapeURL(text);
        }
        catch (FormatException exception)
        {
            Qeltlogger.LogWarning(exception.Message);
            return "";
        }
    }

    static string UnescapeURL(string text)
    {
        if (!text.AsSpan().ContainsAny('%', '+'))
            return text;
        var bytes = Encoding.UTF8.GetBytes(text);
        var length = 0;
        for (var i = 0; i < bytes.Length; i++)
            if (bytes[i] != '%')
                bytes[length++] = bytes[i] == '+' ? (byte)' ' : bytes[i];
            else if (i + 2 < bytes.Length && byte.TryParse(bytes.AsSpan(i + 1, 2), NumberStyles.AllowHexSpecifier, null, out var value))
                (bytes[length++], i) = (value, i + 2);
            else
                // The message must not contain the link itself, because the message is logged.
                throw new FormatException("A link has a \"%\" without two digits.");
        return Encoding.UTF8.GetString(bytes, 0, length);
    }

    /// <summary>Returns the query of a link, which is the part after the "?".</summary>
    /// <remarks>Throws an exception if the text is not a link.</remarks>
    public static string TryToGetUri(string link) => link.Split('?') is [_, var query, ..] ? query : new Uri(link).Query;

    /// <summary>Returns the names and values of the parameters in a link, which follow the "?".</summary>
    /// <remarks>Throws an exception if a parameter has no "=" or appears twice.</remarks>
    public static Dictionary<string, string> ConvertQueryStringToDic(string link)
    {
        var text = TryToUnescapeURL(link);
        if (text == "")
        {
            Qeltlogger.LogWarning("Something wrong happend in un ecaping url");
            return [];
        }
        var query = TryToGetUri(text);
        if (query == "")
        {
            Qeltlogger.LogWarning("Something wrong happend in creating uri");
            return [];
        }
        return ToDictionary(query.Split('&').Select(pair => pair.Split('=')));
    }

    /// <summary>Returns the names and values of the parameters in a text such as "a=1&amp;b=2".</summary>
    /// <remarks>Throws an exception if a parameter has no value or appears twice.</remarks>
    public static Dictionary<string, string> ConvertParametersToDic(string text) =>
        ToDictionary(text.Split(['=', '&'], StringSplitOptions.RemoveEmptyEntries).Chunk(2));

    static Dictionary<string, string> ToDictionary(IEnumerable<string[]> pairs) => pairs.ToDictionary(
        pair => pair[0], pair => pair.Length > 1 ? pair[1] : throw new FormatException($"The parameter \"{pair[0]}\" has no value."));

    public static string SanitizeURLString(string text)
    {
        var result = new StringBuilder(text.Length);
        foreach (var letter in text)
            if ("%<>#{}|\\^~[]`;/?:@=&$".Contains(letter))
                result.Append($"%{(int)letter:X2}");
            else
                result.Append(letter);
        return result.ToString();
    }
}
