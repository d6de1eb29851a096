namespace Pellorin.Core;

/// <summary>Stores the latest version of data from the server, such as the game rules, on this device.</summary>
/// <remarks>The files are named after the hash that the server sent with the data. A preference holds that hash.</remarks>
sealed class HashedCache(string folderName, UserPrefs.prefKey key, params string[] extensions)
{
    string Folder => Path.Combine(App.Platform.DataFolder, folderName);

    /// <summary>The hash that identifies the stored version of the data, or null if nothing is stored.</summary>
    public string? LatestHash => UserPrefs.GetString(key) is var hash && string.IsNullOrWhiteSpace(hash) ? null : hash;

    public byte[] Read(string hash, string extension) => File.ReadAllBytes(Path.Combine(Folder, hash + extension));

    /// <summary>Stores the files of a new version of the data under its hash, and deletes the previous version.</summary>
    /// <remarks>If the hash is not a valid file name or the disk is full, logs the problem and stores nothing.</remarks>
    /// <param name="files">The contents of the files, in the order of the file extensions that the constructor received.</param>
    public void Save(string hash, params byte[][] files)
    {
        // The hash comes from the server and becomes part of a file path. With other characters, such as "/", the game could write to
        // another folder.
        if (hash.Length > 200 || hash.StartsWith('.') || !hash.All(letter => char.IsAsciiLetterOrDigit(letter) || "-_.=+".Contains(letter)))
        {
            Qeltlogger.LogWarning($"{folderName}: the hash '{hash}' cannot name a file; nothing is cached.");
            return;
        }
        try
        {
            Clear();
            foreach (var (extension, content) in extensions.Zip(files))
            {
                // The rules contain the local server's secret, so other users of this computer must not be able to read the file.
                using var file = new FileStream(Path.Combine(Folder, hash + extension), PrivateFile.Options(FileMode.Create));
                file.Write(content);
            }
            UserPrefs.SetString(key, hash);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // A full disk must not stop the game. The stored hash is deleted by now, so the server will send the data again.
            Qeltlogger.LogError($"{folderName}: {hash} is not cached: {error.Message}");
        }
    }

    public void Clear()
    {
        UserPrefs.DeleteKey(key);
        Directory.CreateDirectory(Folder);
        foreach (var extension in extensions)
            foreach (var file in Directory.GetFiles(Folder, "*" + extension))
                File.Delete(file);
    }
}
