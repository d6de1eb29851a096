using Pellorin.Engine;

namespace Pellorin.Desktop;

/// <summary>Keeps a picture of the game, half as large as the screen, in the data folder. F9 asks for one.</summary>
static class SnapshotCreator
{
    public static void Take(IGraphics screen)
    {
        try
        {
            var folder = Directory.CreateDirectory(Path.Combine(App.Platform.DataFolder, "Snapshots"));
            File.WriteAllBytes(Path.Combine(folder.FullName, $"{DateTime.Now:yyyy-MM-dd HH-mm-ss-fff}.png"),
                Screenshot.ToPng(screen.ReadScreen(), screen.ScreenSize, shrink: 2));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, nameof(SnapshotCreator));
        }
    }
}
