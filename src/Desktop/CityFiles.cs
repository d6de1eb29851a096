namespace Pellorin.Desktop;

/// <summary>Finds the files on this computer that contain the player's city, and checks whether they can be read.</summary>
static class CityFiles
{
    public static string ServerFolder(string dataFolder) => Path.Combine(dataFolder, "server");

    /// <summary>
    /// Returns the first city file that the user has no permission to read, or their folder. Returns null if all can be read. Without this
    /// check, a new city would replace the existing one, for example after the game was run as root.
    /// </summary>
    public static string? FindUnreadable(string dataFolder)
    {
        var path = ServerFolder(dataFolder);
        try
        {
            var preferences = Path.Combine(dataFolder, "preferences.json");
            // Preferences are not saved if their lock file cannot be opened.
            foreach (var file in (string[])[.. Directory.GetFiles(path), preferences, preferences + ".lock"])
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
            // The file or folder does not exist yet.
        }
        return null;
    }
}
