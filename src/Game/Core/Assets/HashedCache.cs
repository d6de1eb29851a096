namespace Pellorin.Core;

/// <summary>
/// Keeps the latest version of something that the server sends, in files named by the server's hash of it, and the hash in
/// a preference.
/// </summary>
sealed class HashedCache(string folderName, UserPrefs.prefKey key, params string[] extensions)
{
    string Folder => Path.Combine(App.Platform.DataFolder, folderName);

    /// <summary>None when nothing is kept.</summary>
    public string? LatestHash => UserPrefs.GetString(key) is var hash && string.IsNullOrWhiteSpace(hash) ? null : hash;

    public byte[] Read(string hash, string extension) => File.ReadAllBytes(Path.Combine(Folder, hash + extension));

    /// <summary>Replaces the old version.</summary>
    /// <param name="files">The contents, in the order of the extensions.</param>
    public void Save(string hash, params byte[][] files)
    {
        // the hash comes from outside and becomes a file name: anything else could write elsewhere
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
                // the rules tell the local server's secret
                using var file = new FileStream(Path.Combine(Folder, hash + extension), PrivateFile.Options(FileMode.Create));
                file.Write(content);
            }
            UserPrefs.SetString(key, hash);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // a full disk must not stop the game; without a hash of ours the server sends the thing again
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
