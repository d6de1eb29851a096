namespace Pellorin.Desktop;

/// <summary>Saves an image of the game when the player presses F9 or the game requests it.</summary>
/// <remarks>
/// The image is stored in the system's folder for pictures or, if this fails, in the game's data folder. An alert shows the player where it
/// is.
/// </remarks>
static class SnapshotCreator
{
    /// <param name="shrink">How many times smaller than the window the image becomes.</param>
    public static void Take(IGraphics screen, string fileName, int shrink)
    {
        var picture = Screenshot.ToPng(screen.ReadScreen(), screen.ScreenSize, shrink);
        var pictures = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures);
        if (pictures != "" && Keep(picture, pictures, fileName)
            || Keep(picture, Path.Combine(App.Platform.DataFolder, "Snapshots"), fileName))
            return;
        LogManager.Alert("picture_not_kept");
    }

    static bool Keep(byte[] picture, string folder, string fileName)
    {
        try
        {
            File.WriteAllBytes(Path.Combine(Directory.CreateDirectory(folder).FullName, fileName), picture);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, nameof(SnapshotCreator));
            return false;
        }
        LogManager.Alert("picture_kept", param: folder.AsTyped());
        return true;
    }
}
