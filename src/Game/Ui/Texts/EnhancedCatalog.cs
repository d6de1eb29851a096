using System.Buffers.Binary;
using System.Text;

namespace Pellorin.Ui;

/// <summary>The translated texts of a language, read from a gettext ".mo" file.</summary>
/// <remarks>The key "" contains the file's header.</remarks>
public sealed class EnhancedCatalog
{
    const uint Magic = 0x950412de;
    const int HeaderSize = 20;

    readonly Dictionary<string, string> texts;

    /// <summary>Reads the texts from the content of a ".mo" file.</summary>
    /// <exception cref="InvalidDataException">The content is not a gettext catalog, or it is damaged.</exception>
    public EnhancedCatalog(ReadOnlySpan<byte> file)
    {
        var isBigEndian = file.Length >= HeaderSize && BinaryPrimitives.ReadUInt32BigEndian(file) == Magic;
        if (file.Length < HeaderSize || !isBigEndian && BinaryPrimitives.ReadUInt32LittleEndian(file) != Magic)
            throw new InvalidDataException("This is no gettext catalogue.");
        var (count, keys, values) = (Number(file, 8, isBigEndian), Number(file, 12, isBigEndian), Number(file, 16, isBigEndian));
        if ((uint)count > file.Length / 16)
            throw new InvalidDataException($"A gettext catalogue of {file.Length} bytes cannot hold {count} texts.");
        texts = new(count);
        for (var i = 0; i < count; i++)
            texts[Text(file, keys + i * 8, isBigEndian)] = Text(file, values + i * 8, isBigEndian);
    }

    /// <summary>The catalog that provides the texts that are missing in this catalog, or null if there is no other catalog.</summary>
    public EnhancedCatalog? Fallback { get; set; }

    public IReadOnlyCollection<string> Keys => texts.Keys;

    /// <summary>Returns the translated text with the given key, or the key itself if there is no text.</summary>
    public string GetString(string messageId) => GetStringDefault(messageId, messageId)!;

    public string? GetStringDefault(string messageId, string? defaultMessage) =>
        texts.GetValueOrDefault(messageId) ?? Fallback?.GetStringDefault(messageId, null) ?? defaultMessage;

    public bool HasValueForKey(string messageId) => !string.IsNullOrEmpty(GetStringDefault(messageId, null));

    /// <summary>Reads a text from the content of a ".mo" file.</summary>
    /// <param name="at">The position at which the file stores the length and the position of the text.</param>
    static string Text(ReadOnlySpan<byte> file, int at, bool isBigEndian)
    {
        var (length, start) = (Number(file, at, isBigEndian), Number(file, at + 4, isBigEndian));
        if (length < 0 || start < 0 || start > file.Length - length)
            throw new InvalidDataException($"A text of the gettext catalogue lies outside of its {file.Length} bytes.");
        return Encoding.UTF8.GetString(file.Slice(start, length));
    }

    static int Number(ReadOnlySpan<byte> file, int at, bool isBigEndian)
    {
        if (at < 0 || at > file.Length - 4)
            throw new InvalidDataException($"The gettext catalogue ends after {file.Length} bytes, within its tables.");
        return isBigEndian ? BinaryPrimitives.ReadInt32BigEndian(file[at..]) : BinaryPrimitives.ReadInt32LittleEndian(file[at..]);
    }
}
