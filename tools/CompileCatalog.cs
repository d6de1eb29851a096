/*
 * Runs as a build task that turns the text catalog at Source into a binary one at Target. Execute
 * calls Read, which parses the lines into a sorted dictionary, and Compile, which lays that out as
 * bytes. Read reports bad lines through Fail and goes on, so one build shows several mistakes. The
 * logged errors then decide whether the task succeeds.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using Microsoft.Build.Framework;
using Microsoft.Build.Utilities;

/// <summary>
/// Converts a catalog of texts from the editable format (.po) to the binary format that the game loads (.mo). Called by the build.
/// </summary>
public class CompileCatalog : Task
{
    [Required]
    public string Source { get; set; }

    [Required]
    public string Target { get; set; }

    public override bool Execute()
    {
        var texts = Read();
        Directory.CreateDirectory(Path.GetDirectoryName(Target));
        File.WriteAllBytes(Target, Compile(texts));
        return !Log.HasLoggedErrors;
    }

    SortedDictionary<string, string> Read()
    {
        // Readers of .mo files may search the keys by halves, so these must be sorted, and by
        // character codes rather than by the rules of a language.
        var texts = new SortedDictionary<string, string>(StringComparer.Ordinal);
        string key = null;
        var text = new StringBuilder();
        var number = 0;
        // An entry is stored only when the next msgid arrives. The additional line at the end
        // makes the loop store the last one.
        foreach (var line in File.ReadLines(Source).Select(line => line.Trim()).Concat(new[] { "msgid \"\"" }))
        {
            // Counted before blank lines and remarks are skipped, so that errors name the right
            // line.
            number++;
            if (line == "" || line[0] == '#')
                continue;
            var quote = line.IndexOf('"');
            // The middle condition catches a line whose only quotation mark is its last character;
            // Substring would get the length -1 and throw.
            if (quote < 0 || quote == line.Length - 1 || !line.EndsWith("\""))
            {
                Fail(number, "expected a text in quotation marks");
                continue;
            }
            // For msgid "ab", quote is 6 and the length 10, so 2 characters from position 7 are
            // taken.
            var part = Unescape(line.Substring(quote + 1, line.Length - quote - 2));
            switch (line.Substring(0, quote).Trim())
            {
                case "msgid":
                    // key is null until the first msgstr, so the first msgid stores nothing. If a
                    // key comes twice, its first text stays.
                    if (key != null && texts.ContainsKey(key))
                        Fail(number, "\"" + key + "\" already has a text");
                    else if (key != null)
                        texts[key] = text.ToString();
                    text.Clear().Append(part);
                    break;
                case "msgstr":
                    // Until here, text has collected the key, including continuation lines; from
                    // now on it collects the translation.
                    key = text.ToString();
                    text.Clear().Append(part);
                    break;
                case "":
                    text.Append(part);
                    break;
                default:
                    Fail(number, "only msgid and msgstr are supported");
                    break;
            }
        }
        return texts;
    }

    void Fail(int line, string message) => Log.LogError(null, null, null, Source, line, 0, 0, 0, message);

    /// <summary>
    /// Double backslashes are set aside as a zero character first. Otherwise the second backslash
    /// of \\n would be taken for the start of a line break, instead of giving a backslash and an n.
    /// </summary>
    static string Unescape(string text) => text.Replace("\\\\", "\0").Replace("\\n", "\n").Replace("\\\"", "\"").Replace("\0", "\\");

    /// <summary>
    /// Returns the content of a .mo file: a header, two tables with the length and position of each key and each text, and then the keys
    /// and texts themselves, each followed by a zero byte.
    /// </summary>
    static byte[] Compile(SortedDictionary<string, string> texts)
    {
        const int headerSize = 28;
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        // Positions of the key table and the text table, then size and position of a hash table,
        // which is left empty. With the three numbers written before them, these make 7 * 4 = 28
        // bytes, the header size.
        var tables = new[] { headerSize, headerSize + texts.Count * 8, 0, headerSize };
        foreach (var number in new[] { unchecked((int)0x950412de), 0, texts.Count }.Concat(tables))
            writer.Write(number);
        var all = texts.Keys.Concat(texts.Values).Select(Encoding.UTF8.GetBytes).ToList();
        // The texts begin after two tables of 8 bytes per entry. With the single key "a" and the
        // text "bc", that is 44; "a" and its zero byte take two bytes, so "bc" is at 46.
        var place = headerSize + texts.Count * 16;
        foreach (var text in all)
        {
            // The length in UTF-8 bytes, without the zero byte, which only moves the next place.
            writer.Write(text.Length);
            writer.Write(place);
            place += text.Length + 1;
        }
        foreach (var text in all)
        {
            writer.Write(text);
            writer.Write((byte)0);
        }
        return file.ToArray();
    }
}
