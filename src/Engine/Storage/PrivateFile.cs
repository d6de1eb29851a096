namespace Pellorin.Engine;

/// <summary>Writes and locks files that only the user who runs the game can read.</summary>
public static class PrivateFile
{
    /// <summary>
    /// Returns the path of the backup copy that contains the previous version of a file. It is read when the file itself is damaged or
    /// missing.
    /// </summary>
    public static string Before(string path) => path + ".before";

    /// <summary>
    /// Replaces the content of a file and keeps the previous version beside it. Even after a crash, the file contains either all of the new
    /// content or all of the old.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        // The name is always the same, so the next change overwrites what a killed game has left.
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
            // On a full disk, an incomplete file would take the space that smaller files could still use.
            File.Delete(newFile);
            throw;
        }
        if (File.Exists(path))
            File.Replace(newFile, path, Before(path), ignoreMetadataErrors: true);
        else
            File.Move(newFile, path);
    }

    /// <summary>
    /// Locks a file for this process. Returns null if another process has locked it. The lock ends when the stream is disposed or the
    /// process ends.
    /// </summary>
    /// <remarks>The lock file is never deleted, because deleting it could let two processes in.</remarks>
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

    /// <summary>
    /// Returns the options to open a file for writing. Only its owner can read the file, and no one else can open it at the same time.
    /// </summary>
    public static FileStreamOptions Options(FileMode mode)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.Write, Share = FileShare.None, BufferSize = 0 };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
