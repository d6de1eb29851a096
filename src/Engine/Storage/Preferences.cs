using System.Buffers;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Pellorin.Engine;

/// <summary>
/// Texts and whole numbers that outlive the process, in one file that only its owner can read. A change is on disk
/// before the call returns. Any thread may call.
/// </summary>
public sealed class Preferences
{
    readonly Lock gate = new();
    readonly string path;
    readonly ArrayBufferWriter<byte> buffer = new(4096);
    Dictionary<string, object> values; // string or int
    DateTime fileTime;
    bool isSaved = true;

    public Preferences(string folder)
    {
        path = Path.Combine(folder, "preferences.json");
        values = Read();
    }

    /// <summary>A number under this key counts as no text.</summary>
    public string GetText(string key, string fallback = "") => Get(key, fallback);

    public void SetText(string key, string value) => Set(key, value);

    /// <summary>A text under this key counts as no number.</summary>
    public int GetNumber(string key, int fallback = 0) => Get(key, fallback);

    public void SetNumber(string key, int value) => Set(key, value);

    public bool Has(string key)
    {
        lock (gate)
            return values.ContainsKey(key);
    }

    public void Remove(string key)
    {
        lock (gate)
        {
            ReadAgainIfChanged();
            if (values.Remove(key) || !isSaved)
                Save();
        }
    }

    T Get<T>(string key, T fallback)
    {
        lock (gate)
            return values.TryGetValue(key, out var value) && value is T found ? found : fallback;
    }

    void Set(string key, object value)
    {
        lock (gate)
        {
            ReadAgainIfChanged();
            if (isSaved && values.TryGetValue(key, out var old) && old.Equals(value))
                return;
            values[key] = value;
            Save();
        }
    }

    /// <summary>Another game may run on the same folder, and what it wrote must stay.</summary>
    void ReadAgainIfChanged()
    {
        if (!isSaved || File.GetLastWriteTimeUtc(path) == fileTime || !File.Exists(path))
            return;
        try
        {
            values = Read();
        }
        catch (IOException exception)
        {
            Log.Error(exception, path);
        }
    }

    Dictionary<string, object> Read()
    {
        fileTime = File.GetLastWriteTimeUtc(path);
        var values = new Dictionary<string, object>();
        if (!File.Exists(path))
            return values;
        try
        {
            using var document = JsonDocument.Parse(File.ReadAllBytes(path));
            foreach (var entry in document.RootElement.EnumerateObject())
                values[entry.Name] = entry.Value.ValueKind == JsonValueKind.Number ? entry.Value.GetInt32() : entry.Value.GetString() ?? "";
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or FormatException)
        {
            // What could be read is kept; the damaged file stays beside the new one, since it may hold an account's key.
            File.Move(path, path + ".damaged", overwrite: true);
            isSaved = false;
            Log.Error(exception, path);
        }
        return values;
    }

    void Save()
    {
        try
        {
            isSaved = false;
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            var newFile = $"{path}.{Environment.ProcessId}";
            using (var stream = new FileStream(newFile, OwnerOnly()))
            {
                stream.Write(Write());
                stream.Flush(flushToDisk: true); // before the rename, or a power cut could leave an empty file under the old name
            }
            fileTime = File.GetLastWriteTimeUtc(newFile);
            File.Move(newFile, path, overwrite: true);
            isSaved = true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error(exception, path); // a full disk must not stop the game; the next change writes this one too
        }
    }

    ReadOnlySpan<byte> Write()
    {
        buffer.ResetWrittenCount();
        using var json = new Utf8JsonWriter(buffer, new() { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping });
        json.WriteStartObject();
        foreach (var (key, value) in values)
            if (value is int number)
                json.WriteNumber(key, number);
            else
                json.WriteString(key, (string)value);
        json.WriteEndObject();
        json.Flush();
        return buffer.WrittenSpan;
    }

    static FileStreamOptions OwnerOnly()
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, BufferSize = 0 };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
