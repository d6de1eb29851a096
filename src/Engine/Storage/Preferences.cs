using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Pellorin.Engine;

/// <summary>
/// Texts and whole numbers that outlive the process, in one file that only its owner can read. A change is on disk
/// before the call returns. Any thread may call, and several games may share the folder.
/// </summary>
public sealed partial class Preferences
{
    readonly Lock gate = new();
    readonly string path;
    readonly Dictionary<string, object?> changes = []; // not on disk yet; null for a removed key
    readonly ArrayBufferWriter<byte> onDisk = new(4096); // the file, as it was read or written last
    Dictionary<string, object> values = []; // string or int
    bool isUnwritable;

    public Preferences(string folder)
    {
        path = Path.Combine(folder, "preferences.json");
        Refresh();
    }

    /// <summary>Takes in what another game has written. Every change does so, too.</summary>
    public void Refresh()
    {
        lock (gate)
            try
            {
                Read();
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Error(exception, path);
            }
    }

    /// <summary>A number under this key counts as no text.</summary>
    public string GetText(string key, string fallback = "") => Get(key, fallback);

    public void SetText(string key, string value) => Change(key, value);

    /// <summary>32 random digits, made when they are first asked for.</summary>
    public string GetId(string key)
    {
        if (!Guid.TryParseExact(GetText(key), "N", out _)) // it may be damaged
            SetText(key, Guid.NewGuid().ToString("N"));
        return GetText(key);
    }

    /// <summary>A text under this key counts as no number.</summary>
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
                // a full disk must not stop the game; the next change writes this one too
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
        using var turn = WaitForTurn();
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

    /// <summary>From reading to writing no other game may write.</summary>
    FileStream WaitForTurn()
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
            return; // a running game knows more than the version before
        var read = TryParse(content);
        values = read ?? TryParse(ReadBytes(PrivateFile.Before(path))) ?? Salvage(Encoding.UTF8.GetString(content));
        if (read == null && content is not [])
            File.Copy(path, path + ".damaged", overwrite: true); // what could not be read may still matter to its owner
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

    /// <summary>The entries that are whole: the account's key may be among them.</summary>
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
                // this one is lost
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
