namespace Pellorin.Desktop;

/// <summary>Finds the files on this computer that contain the player's city, and checks whether they can be read.</summary>
static class CityFiles
{
    public static string ServerFolder(string dataFolder) => Path.Combine(dataFolder, "server");

    /// <summary>
    /// Returns the path of a file or folder of the city that the user has no permission to read. Null if all can be read.
    /// </summary>
    /// <remarks>Without this check, a new city would replace the existing one, for example after the game was run as root.</remarks>
    public static string? FindUnreadable(string dataFolder)
    {
        var path = ServerFolder(dataFolder);
        try
        {
            var preferences = Path.Combine(dataFolder, "preferences.json");
            // The lock file is checked as well, because preferences are not saved if it cannot be opened.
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
            // The file or folder does not exist yet, so there is nothing that could be unreadable.
        }
        return null;
    }
}
