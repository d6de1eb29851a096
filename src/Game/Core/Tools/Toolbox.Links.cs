using System.Buffers;
using System.Globalization;
using System.Text;

namespace Pellorin.Core;

/// <summary>Forms as the server reads them, and the queries of links.</summary>
partial class Toolbox
{
    static readonly SearchValues<byte> escapedSigns = SearchValues.Create("@&;:<>=?'/\\!#%+$,{}|^[]`\""u8);

    /// <summary>Nothing is escaped: for what nobody typed, or what is escaped already.</summary>
    public static string ConvertDicToKeyValueString(Dictionary<string, string> pairs) =>
        string.Concat(pairs.Select(pair => $"{pair.Key}={pair.Value}&"));

    public static string ConvertDicToKeyValueStringWithEscape(Dictionary<string, string> pairs) =>
        string.Concat(pairs.Select(pair => $"{pair.Key}={EscapeURL(pair.Value)}&"));

    /// <summary>The server's own way of escaping, which differs from the framework's in its signs and small letters.</summary>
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

    /// <summary>The empty text when it cannot be done.</summary>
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
                throw new FormatException("A link has a \"%\" without two digits."); // the link itself is not for the log
        return Encoding.UTF8.GetString(bytes, 0, length);
    }

    /// <summary>The query of a link. A text that is no link is an error.</summary>
    public static string TryToGetUri(string link) => link.Split('?') is [_, var query, ..] ? query : new Uri(link).Query;

    /// <summary>The pairs in a link's query. One without "=" and a repeated key are errors.</summary>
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

    /// <summary>Pairs the pieces between "=" and "&amp;" as they come. One without a partner and a repeated key are errors.</summary>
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
