using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Pellorin.Engine;

/// <summary>Stores texts and whole numbers permanently, in a file that only the user can read.</summary>
/// <remarks>
/// Every change is on disk before the call returns. Any thread may call this class, and several games may share the folder.
/// </remarks>
public sealed partial class Preferences
{
    readonly Lock gate = new();
    readonly string path;
    // Changes that are not on disk yet. The value is null for a removed key.
    readonly Dictionary<string, object?> changes = [];
    // The content of the file when it was last read or written.
    readonly ArrayBufferWriter<byte> onDisk = new(4096);
    Dictionary<string, object> values = []; // Each value is a string or an int.
    bool isUnwritable;

    public Preferences(string folder)
    {
        path = Path.Combine(folder, "preferences.json");
        try
        {
            Read();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error(exception, path);
        }
    }

    /// <summary>Returns the text that is stored under the given key, or the fallback if there is none.</summary>
    /// <remarks>The fallback is also returned if the key holds a number.</remarks>
    public string GetText(string key, string fallback = "") => Get(key, fallback);

    public void SetText(string key, string value) => Change(key, value);

    /// <summary>Returns the random id that is stored under the given key. The first call creates it.</summary>
    /// <remarks>The id has 32 hexadecimal digits.</remarks>
    public string GetId(string key)
    {
        // A stored id that is damaged is replaced, too.
        if (!Guid.TryParseExact(GetText(key), "N", out _))
            SetText(key, Guid.NewGuid().ToString("N"));
        return GetText(key);
    }

    /// <summary>Returns the number that is stored under the given key, or the fallback if there is none.</summary>
    /// <remarks>The fallback is also returned if the key holds a text.</remarks>
    public int GetNumber(string key, int fallback = 0) => Get(key, fallback);

    public void SetNumber(string key, int value) => Change(key, value);

    public bool Has(string key)
    {
        lock (gate)
            return Find(key) != null;
    }

    public void Remove(string key) => Change(key, null);

    T Get<T>(string key, T fallback)
    {
        lock (gate)
            return Find(key) is T found ? found : fallback;
    }

    object? Find(string key) => changes.TryGetValue(key, out var change) ? change : values.GetValueOrDefault(key);

    void Change(string key, object? value)
    {
        lock (gate)
        {
            changes[key] = value;
            try
            {
                Save();
                isUnwritable = false;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // A full disk must not stop the game. The next change tries to write the unsaved values as well.
                onDisk.ResetWrittenCount();
                if (!isUnwritable)
                    Log.Error(exception, path);
                isUnwritable = true;
            }
        }
    }

    void Save()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var turn = LockFile();
        Read();
        var isSaved = onDisk.WrittenCount > 0;
        foreach (var (key, value) in changes)
        {
            isSaved &= Equals(values.GetValueOrDefault(key), value);
            if (value == null)
                values.Remove(key);
            else
                values[key] = value;
        }
        if (!isSaved)
            Write();
        changes.Clear();
    }

    /// <summary>Locks the preferences file until the returned stream is disposed, so that no other running game can change it.</summary>
    /// <remarks>Waits for about a second if another game holds the lock, and then throws an <see cref="IOException"/>.</remarks>
    FileStream LockFile()
    {
        for (var patience = 200; patience > 0; patience--)
        {
            if (PrivateFile.TryLock(path + ".lock") is { } turn)
                return turn;
            Thread.Sleep(5);
        }
        throw new IOException("Another game does not let go of the preferences.");
    }

    void Read()
    {
        var content = ReadBytes(path);
        if (onDisk.WrittenCount > 0 && (content is [] || content.AsSpan().SequenceEqual(onDisk.WrittenSpan)))
            // The file is unchanged or missing. If it is missing, the values in memory are newer than those in the backup, so keep them.
            return;
        var read = TryParse(content);
        values = read ?? TryParse(ReadBytes(PrivateFile.Before(path))) ?? Salvage(Encoding.UTF8.GetString(content));
        if (read == null && content is not [])
            // Keep a copy of a file that could not be read, because the user may still need its data.
            File.Copy(path, path + ".damaged", overwrite: true);
        onDisk.ResetWrittenCount();
        onDisk.Write(content);
    }

    static byte[] ReadBytes(string file) => File.Exists(file) ? File.ReadAllBytes(file) : [];

    Dictionary<string, object>? TryParse(byte[] content)
    {
        try
        {
            return content is [] ? null : Parse(content);
        }
        catch (Exception exception) when (IsDamage(exception))
        {
            Log.Error(exception, path);
            return null;
        }
    }

    static Dictionary<string, object> Parse(byte[] content)
    {
        var values = new Dictionary<string, object>();
        using var document = JsonDocument.Parse(content);
        foreach (var entry in document.RootElement.EnumerateObject())
            values[entry.Name] = entry.Value.ValueKind == JsonValueKind.Number ? entry.Value.GetInt32() : entry.Value.GetString() ?? "";
        return values;
    }

    static bool IsDamage(Exception exception) => exception is JsonException or InvalidOperationException or FormatException;

    /// <summary>Returns all entries that can still be read in the content of a damaged preferences file.</summary>
    /// <remarks>The key with which the player logs in to the account may be among them.</remarks>
    static Dictionary<string, object> Salvage(string content)
    {
        var values = new Dictionary<string, object>();
        foreach (Match entry in Entry().Matches(content))
            try
            {
                foreach (var (key, value) in Parse(Encoding.UTF8.GetBytes($"{{{entry}}}")))
                    values[key] = value;
            }
            catch (Exception exception) when (IsDamage(exception))
            {
                // This entry is damaged, but the next ones may be readable.
            }
        return values;
    }

    [GeneratedRegex("""
        (?<!\\)"(?:[^"\\\uFFFD]|\\.)*":\s*(?:"(?:[^"\\\uFFFD]|\\.)*"|-?\d+(?=[,\s}]))
        """)]
    private static partial Regex Entry();

    void Write()
    {
        onDisk.ResetWrittenCount();
        using (var json = new Utf8JsonWriter(onDisk, new() { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            json.WriteStartObject();
            foreach (var (key, value) in values)
                if (value is int number)
                    json.WriteNumber(key, number);
                else
                    json.WriteString(key, (string)value);
            json.WriteEndObject();
        }
        PrivateFile.Write(path, onDisk.WrittenSpan);
    }
}
