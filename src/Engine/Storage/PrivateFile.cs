namespace Pellorin.Engine;

/// <summary>Writes and locks files that only the user who runs the game can read.</summary>
public static class PrivateFile
{
    /// <summary>Returns the path of the backup copy that contains the previous version of the given file.</summary>
    /// <remarks>The backup is read when the file itself is damaged or missing.</remarks>
    public static string Before(string path) => path + ".before";

    /// <summary>Replaces the content of a file and keeps the previous version in a backup copy beside it.</summary>
    /// <remarks>Even after a crash, the file contains either all of the new content or all of the old.</remarks>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        // The temporary file always has the same name, so the next change overwrites what a killed game has left.
        var newFile = path + ".new";
        try
        {
            using var stream = new FileStream(newFile, Options(FileMode.Create));
            stream.Write(content);
            // The data must be on disk before the file is renamed. Otherwise a power cut could leave an empty file under the old name.
            stream.Flush(flushToDisk: true);
        }
        catch (IOException)
        {
            // Delete the incomplete file, because it would take space on the full disk that smaller files could still use.
            File.Delete(newFile);
            throw;
        }
        if (File.Exists(path))
            File.Replace(newFile, path, Before(path), ignoreMetadataErrors: true);
        else
            File.Move(newFile, path);
    }

    /// <summary>Locks a file until the returned stream is disposed. Returns null if the file is already locked.</summary>
    /// <remarks>
    /// The lock also ends when the process ends. The lock file is never deleted, because deleting it could let two processes in.
    /// </remarks>
    public static FileStream? TryLock(string path)
    {
        try
        {
            return new(path, Options(FileMode.OpenOrCreate));
        }
        // The error codes for a locked file on Windows, Linux and macOS.
        catch (IOException exception) when ((exception.HResult & 0xFFFF) is 32 or 11 or 35)
        {
            return null;
        }
    }

    /// <summary>Returns the options to open a file for writing so that only its owner can read it.</summary>
    /// <remarks>No other instance of the game can open the file at the same time.</remarks>
    public static FileStreamOptions Options(FileMode mode)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.Write, Share = FileShare.None, BufferSize = 0 };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
