namespace Pellorin.Engine;

/// <summary>Files that only their owner can read.</summary>
public static class PrivateFile
{
    /// <summary>Where the version before the last one lies, should the file be damaged or gone.</summary>
    public static string Before(string path) => path + ".before";

    /// <summary>
    /// Whatever happens meanwhile, the file then holds either all of the new content or all of the old. The old stays beside it.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        var newFile = path + ".new"; // always the same: what a killed game leaves is used up by the next change
        try
        {
            using var stream = new FileStream(newFile, Options(FileMode.Create));
            stream.Write(content);
            stream.Flush(flushToDisk: true); // before the rename, or a power cut could leave an empty file under the old name
        }
        catch (IOException)
        {
            File.Delete(newFile); // on a full disk a half of it would take the last room from smaller files
            throw;
        }
        if (File.Exists(path))
            File.Replace(newFile, path, Before(path), ignoreMetadataErrors: true);
        else
            File.Move(newFile, path);
    }

    /// <summary>
    /// Null while another process has it. It ends with the stream or its process; the file stays: deleting it could let two of
    /// them in.
    /// </summary>
    public static FileStream? TryLock(string path)
    {
        try
        {
            return new(path, Options(FileMode.OpenOrCreate));
        }
        catch (IOException exception) when ((exception.HResult & 0xFFFF) is 32 or 11 or 35) // held, on Windows, Linux, macOS
        {
            return null;
        }
    }

    /// <summary>For writing, by nobody else at the same time.</summary>
    public static FileStreamOptions Options(FileMode mode)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.Write, Share = FileShare.None, BufferSize = 0 };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
