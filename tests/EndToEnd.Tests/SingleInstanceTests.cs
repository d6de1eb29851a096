using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

public sealed class SingleInstanceTests
{
    [Fact]
    public void Only_one_game_at_a_time_is_the_first_in_its_data_folder()
    {
        var folder = Directory.CreateTempSubdirectory("pellorin-instance-").FullName;
        using (var first = new SingleInstance(folder))
        using (var second = new SingleInstance(folder))
            Assert.Equal((true, false), (first.IsFirst, second.IsFirst));
        using (var next = new SingleInstance(folder))
            Assert.True(next.IsFirst);
        Directory.Delete(folder, recursive: true);
    }
}
