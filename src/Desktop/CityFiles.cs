namespace Pellorin.Desktop;

/// <summary>What this machine keeps of the city.</summary>
static class CityFiles
{
    public static string ServerFolder(string dataFolder) => Path.Combine(dataFolder, "server");

    /// <summary>
    /// The first file, or the folder, that this user may not read: it was copied, say, or the game was run as root. Without it
    /// a new city would take the place of his own.
    /// </summary>
    public static string? FindUnreadable(string dataFolder)
    {
        var path = ServerFolder(dataFolder);
        try
        {
            var preferences = Path.Combine(dataFolder, "preferences.json");
            foreach (var file in (string[])[.. Directory.GetFiles(path), preferences, preferences + ".lock"]) // without its lock none is kept
            {
                path = file;
                File.OpenRead(file).Dispose();
            }
        }
        catch (UnauthorizedAccessException)
        {
            return path;
        }
        catch (IOException)
        {
            // there is none yet
        }
        return null;
    }
}
