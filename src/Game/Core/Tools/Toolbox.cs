using System.Globalization;
using System.IO.Compression;
using System.Text;
using System.Text.RegularExpressions;

namespace Pellorin.Core;

/// <summary>Small helpers that the whole game shares.</summary>
public static partial class Toolbox
{
    /// <summary>The value of an arithmetic expression. Whatever else the text is, it fails.</summary>
    public static double EvaluateExpression(string expression) => Arithmetic.Evaluate(expression);

    /// <summary>A number by which versions "a.b.c" can be compared; 0 for a blank text.</summary>
    public static int GetVersionCode(string? version)
    {
        if (string.IsNullOrWhiteSpace(version))
            return 0;
        return version.Split('.') is [var a, var b, var c, ..] && int.TryParse(a, out var major) && int.TryParse(b, out var minor)
            && int.TryParse(c, out var patch)
            ? major * 10000 + minor * 100 + patch
            : throw new FormatException($"\"{version}\" is no version of the form a.b.c.");
    }

    public static string GetShortVersion(string version) => string.Join('.', version.Split('.').Take(2));

    /// <summary>The tag by which the server knows the system; a system that it does not know has none.</summary>
    public static string GetDeviceOSVersion()
    {
        var system = App.Platform.Device.SystemName;
        if (system.Contains("Windows"))
            return "Windows";
        if (system.Contains("iPhone"))
            return "ios-" + After("iPhone OS ", system.Trim());
        return system.Contains("Android") ? "android-" + After("Android OS ", system.Split('/')[0].Trim()) : "";

        static string After(string start, string text) => text[Math.Min(start.Length, text.Length)..];
    }

    public static bool ValidateEmailAddress(string? email)
    {
        if (string.IsNullOrEmpty(email))
            return false;
        var domain = email.IndexOf('@') + 1;
        if (domain == 0)
            return false;
        try
        {
            return EmailAddress().IsMatch(email[..domain] + new IdnMapping().GetAscii(email[domain..]));
        }
        catch (ArgumentException)
        {
            return false; // the domain cannot be written in ASCII
        }
    }

    public static bool IsValidPhoneNumber(string text) => PhoneNumber().IsMatch(text);

    /// <summary>Persian keyboards write other digits than servers read.</summary>
    public static string ToLatinDigits(string text) =>
        string.Concat(text.Select(letter => char.IsDigit(letter) ? (char)('0' + (int)char.GetNumericValue(letter)) : letter));

    /// <summary>As servers read it: Latin digits, and nothing between them.</summary>
    public static string ToPhoneNumber(string text) => string.Concat(ToLatinDigits(text).Where(sign => !"-() ".Contains(sign)));

    /// <summary>The name is one that the server gave to a new player.</summary>
    public static bool DetermineGeneratedPlayerName(string name) => GeneratedName().IsMatch(name);

    /// <summary>1 or 2 for the two groups of players with generated names, 0 for all others.</summary>
    public static int GetPasswordUsabilityFromABTest(string name) =>
        !DetermineGeneratedPlayerName(name) || !char.IsAsciiDigit(name[^1]) ? 0 : int.IsOddInteger(name[^1]) ? 1 : 2;

    public static string Base64Encode(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text));

    public static string Base64Decode(string text) => Encoding.UTF8.GetString(Convert.FromBase64String(text));

    public static string ByteArrayToString(byte[] bytes) => Convert.ToHexStringLower(bytes);

    public static bool IsGZipHeader(byte[] bytes) => bytes is [0x1F, 0x8B, ..];

    public static byte[] GZipCompress(byte[] bytes)
    {
        var result = new MemoryStream();
        using (var gzip = new GZipStream(result, CompressionMode.Compress))
            gzip.Write(bytes);
        return result.ToArray();
    }

    /// <summary>Data that is no gzip stream is an error.</summary>
    public static byte[] GZipDecompress(byte[] bytes)
    {
        using var gzip = new GZipStream(new MemoryStream(bytes), CompressionMode.Decompress);
        var result = new MemoryStream();
        gzip.CopyTo(result);
        return result.ToArray();
    }

    public static string readContentOfFile(string path) => File.ReadAllText(path);

    /// <summary>"Hello World" becomes "helloWorld".</summary>
    public static string ConvertToGeneralName(string name) =>
        name == "" ? "" : char.ToLowerInvariant(name[0]) + string.Concat(name.Skip(1).Where(letter => !char.IsWhiteSpace(letter)));

    /// <summary>"helloWorld" becomes "Hello World".</summary>
    public static string ConvertToDisplayName(string? name)
    {
        if (!string.IsNullOrEmpty(name))
            return char.ToUpperInvariant(name[0]) + string.Concat(name.Skip(1).Select(letter => char.IsUpper(letter) ? $" {letter}" : $"{letter}"));
        Qeltlogger.LogError("Entry name is null");
        return "";
    }

    /// <summary>The same seed gives the same order.</summary>
    public static void ShuffleList<T>(IList<T> list, Random random)
    {
        for (var i = 0; i < list.Count; i++)
            SwapList(list, i, random.Next(i, list.Count));
    }

    public static void SwapList<T>(IList<T> list, int i, int j) => (list[i], list[j]) = (list[j], list[i]);

    /// <summary>Copies what the public properties of one object hold to those of another.</summary>
    public static void deepCopyObject<T>(T target, T source) where T : class
    {
        foreach (var property in typeof(T).GetProperties().Where(property => property is { CanRead: true, CanWrite: true }))
            property.SetValue(target, property.GetValue(source));
    }

    /// <summary>
    /// Before the "@" a quoted text, or letters, digits and signs with single dots, a letter or digit at both ends. After it
    /// an address of four numbers in brackets, or names with a dot behind each, and a last one of 2 to 17 letters.
    /// </summary>
    [GeneratedRegex("""
        ^("[^"]+"|[a-z0-9]((\.(?!\.)|[-!\#$%&'*+/=?^`{}|~\w])*[a-z0-9])?)@
        (\[([0-9]{1,3}\.){3}[0-9]{1,3}\]|([a-z0-9][-\w]*\.)+[a-z0-9]{2,17})\z
        """, RegexOptions.IgnoreCase | RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex EmailAddress();

    [GeneratedRegex(@"^09[0-9]{9}\z")]
    private static partial Regex PhoneNumber();

    [GeneratedRegex(@"^player-[0-9]*\z")]
    private static partial Regex GeneratedName();
}
