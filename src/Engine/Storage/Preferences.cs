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
    readonly Lock _lock = new();
    readonly string _path;
    readonly Dictionary<string, object> _values; // string or int
    readonly ArrayBufferWriter<byte> _buffer = new(4096);
    bool _isSaved = true;

    public Preferences(string folder)
    {
        _path = Path.Combine(folder, "preferences.json");
        _values = Read();
    }

    /// <summary>A number under this key counts as no text.</summary>
    public string GetText(string key, string fallback = "") => Get(key, fallback);

    public void SetText(string key, string value) => Set(key, value);

    /// <summary>A text under this key counts as no number.</summary>
    public int GetNumber(string key, int fallback = 0) => Get(key, fallback);

    public void SetNumber(string key, int value) => Set(key, value);

    public bool Has(string key)
    {
        lock (_lock)
            return _values.ContainsKey(key);
    }

    public void Remove(string key)
    {
        lock (_lock)
            if (_values.Remove(key) || !_isSaved)
                Save();
    }

    T Get<T>(string key, T fallback)
    {
        lock (_lock)
            return _values.TryGetValue(key, out var value) && value is T found ? found : fallback;
    }

    void Set(string key, object value)
    {
        lock (_lock)
        {
            if (_isSaved && _values.TryGetValue(key, out var old) && old.Equals(value))
                return;
            _values[key] = value;
            Save();
        }
    }

    Dictionary<string, object> Read()
    {
        var values = new Dictionary<string, object>();
        if (!File.Exists(_path))
            return values;
        try
        {
            using var document = JsonDocument.Parse(File.ReadAllBytes(_path));
            foreach (var entry in document.RootElement.EnumerateObject())
                values[entry.Name] = entry.Value.ValueKind == JsonValueKind.Number ? entry.Value.GetInt32() : entry.Value.GetString() ?? "";
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or FormatException)
        {
            // What could be read is kept; the damaged file stays beside the new one, since it may hold an account's key.
            File.Move(_path, _path + ".damaged", overwrite: true);
            _isSaved = false;
        }
        return values;
    }

    void Save()
    {
        _isSaved = false;
        Directory.CreateDirectory(Path.GetDirectoryName(_path)!);
        var newFile = $"{_path}.{Environment.ProcessId}";
        using (var stream = new FileStream(newFile, OwnerOnly()))
        {
            stream.Write(Write());
            stream.Flush(flushToDisk: true); // before the rename, or a power cut could leave an empty file under the old name
        }
        File.Move(newFile, _path, overwrite: true);
        _isSaved = true;
    }

    ReadOnlySpan<byte> Write()
    {
        _buffer.ResetWrittenCount();
        using var json = new Utf8JsonWriter(_buffer, new() { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping });
        json.WriteStartObject();
        foreach (var (key, value) in _values)
            if (value is int number)
                json.WriteNumber(key, number);
            else
                json.WriteString(key, (string)value);
        json.WriteEndObject();
        json.Flush();
        return _buffer.WrittenSpan;
    }

    static FileStreamOptions OwnerOnly()
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, BufferSize = 0 };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
