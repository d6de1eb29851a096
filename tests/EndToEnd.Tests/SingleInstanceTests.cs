using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

public sealed class SingleInstanceTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pellorin-instance-").FullName;
    readonly SynchronizationContext? testRunner = SynchronizationContext.Current;

    [Fact]
    public void Only_one_game_at_a_time_is_the_first_in_its_data_folder()
    {
        using (var first = new SingleInstance(folder))
        using (var second = new SingleInstance(folder))
            Assert.Equal((true, false), (first.IsFirst, second.IsFirst));
        using (var next = new SingleInstance(folder))
            Assert.True(next.IsFirst);
    }

    /// <summary>A payment page returns the player to the game with such a link.</summary>
    [Fact]
    public async Task A_later_game_passes_its_link_to_the_first_one_or_replaces_it()
    {
        App.Start(new Engine.Platform());
        using var first = new SingleInstance(folder);
        using var later = new SingleInstance(folder);
        var opened = new List<string>();
        first.Listen(opened.Add);
        foreach (var link in (string[])["pellorin://paid", ""])
        {
            var isOpened = Task.Run(() => later.HandOver(link));
            while (!isOpened.IsCompleted)
            {
                App.Frame();
                Thread.Sleep(1);
            }
            Assert.True(await isOpened);
        }
        Assert.Equal(["pellorin://paid", ""], opened);

        // The first game receives this link, but ends before its next frame.
        var isAnswered = Task.Run(() => later.HandOver("pellorin://paid"));
        SpinWait.SpinUntil(() => App.MainThread.HasWork, TimeSpan.FromSeconds(10));
        first.Dispose();
        SynchronizationContext.SetSynchronizationContext(testRunner);
        Assert.Equal((false, true), (await isAnswered, later.IsFirst));
    }

    public void Dispose()
    {
        // Otherwise the next await of the test runner would wait for a frame that never runs.
        SynchronizationContext.SetSynchronizationContext(testRunner);
        Directory.Delete(folder, recursive: true);
    }
}
