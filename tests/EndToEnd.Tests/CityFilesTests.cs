using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

public sealed class CityFilesTests
{
    /// <summary>Otherwise the game would start with a new city, which would replace the existing one.</summary>
    [Fact]
    public void The_game_finds_a_file_of_the_city_that_it_cannot_read()
    {
        var folder = Directory.CreateTempSubdirectory("pellorin-files-").FullName;
        Directory.CreateDirectory(CityFiles.ServerFolder(folder));
        new Preferences(folder).SetNumber("runs", 1);
        Assert.Null(CityFiles.FindUnreadable(folder));

        // Even an administrator cannot read a folder as if it were a file.
        var file = Path.Combine(folder, "preferences.json.lock");
        File.Delete(file);
        Directory.CreateDirectory(file);
        Assert.Equal(file, CityFiles.FindUnreadable(folder));
        Directory.Delete(folder, recursive: true);
    }
}
