namespace Pellorin.Core;

/// <summary>Reads a file of the shipped content as it is, and answers before the call returns. Nothing in the game uses it.</summary>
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

/// <summary>The file's content, or why there is none.</summary>
public sealed record StreamingAssetLoadEventArgs(byte[]? result, string? error);
