namespace Pellorin.Core;

/// <summary>Reads a file of the game's content and reports the result through events. Nothing in the game uses this class.</summary>
/// <remarks>The event receives the unchanged bytes of the file before the call returns.</remarks>
public sealed class StreamingAssetLoader : DravelObject
{
    public event EventHandler<StreamingAssetLoadEventArgs>? Complete;
    public event EventHandler<StreamingAssetLoadEventArgs>? Error;

    public void LoadFile(string file)
    {
        try
        {
            var content = File.ReadAllBytes(Path.Combine(App.Platform.ContentFolder, file));
            Complete.Raise(handler => handler(this, new(content, null)));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Error.Raise(handler => handler(this, new(null, exception.Message)));
        }
    }
}

/// <summary>The result of reading a content file: its bytes, or an error message if it could not be read.</summary>
public sealed record StreamingAssetLoadEventArgs(byte[]? result, string? error);
