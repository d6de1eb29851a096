namespace Pellorin.Desktop;

/// <summary>Keeps a picture of the game, half as large as the screen, in the data folder. F9 asks for one, and so does the game.</summary>
static class SnapshotCreator
{
    public static void Take(IGraphics screen, string fileName)
    {
        try
        {
            var folder = Directory.CreateDirectory(Path.Combine(App.Platform.DataFolder, "Snapshots"));
            File.WriteAllBytes(Path.Combine(folder.FullName, fileName),
                Screenshot.ToPng(screen.ReadScreen(), screen.ScreenSize, shrink: 2));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, nameof(SnapshotCreator));
        }
    }
}
