namespace Pellorin.LocalServer;

/// <summary>The machine's clock is wrong for a while.</summary>
public sealed class ServerClockTests : ServerTest
{
    const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour, Year = 365 * Day;

    LoadData player = null!;

    int MachineTime => (int)Clock.GetUtcNow().ToUnixTimeSeconds();

    [Theory]
    [InlineData(4 * Hour)]
    [InlineData(30 * Day)]
    [InlineData(400 * Day + 0.7)]
    [InlineData(-4 * Hour)]
    [InlineData(-Year - 0.7)]
    public async Task TimeGoesOnWhateverTheClockSays(double wrongBy)
    {
        foreach (var isClosed in new[] { false, true })
        {
            player = await Post<LoadData>("player/signup");
            await SetClock(wrongBy, isClosed);
            await Pass(5 * Minute, isClosed: false);
            await SetClock(-wrongBy, isClosed);
            await Pass(3 * Hour, isClosed);
            await Pass(3 * Hour, isClosed);

            await Pass((int)Math.Abs(wrongBy) + Day, isClosed: true);
            RestartServer();
            Assert.Equal(MachineTime, Server.Now); // which has caught up
            Assert.InRange(Server.World.Acts.Single(act => act.Name is "openRace" or "rewardRace").Time, Server.Now, Server.Now + 7 * Day);
        }
    }

    [Fact]
    public async Task WhoSetsTheClockRightAndClosesTheGameAtOnceLosesNoHours()
    {
        Clock.MoveDate(30 * Day);
        player = await Post<LoadData>("player/signup");
        Clock.MoveDate(-30 * Day);
        await Pass(8 * Hour, isClosed: true);
    }

    /// <summary>What the server had planned for later is due: its timer only knows the time that has passed.</summary>
    [Fact]
    public async Task AJumpOfTheClockWakesTheOthers()
    {
        await Post<LoadData>("player/signup");
        Clock.MoveDate(30 * Day);
        await Post<NetworkResultData>("event/timesync");
        Assert.DoesNotContain(Server.World.Acts, act => act.Time < Server.Now);
    }

    [Fact]
    public async Task ALostWorldAndAnotherAccountDoNotTurnTheTimeBack()
    {
        await Post<LoadData>("player/signup");
        Clock.MoveDate(30 * Day);
        player = await Post<LoadData>("player/signup");
        var last = Server.Now;
        Clock.MoveDate(-30 * Day);
        foreach (var file in Directory.GetFiles(Folder, "world*"))
            File.Delete(file);
        RestartServer();
        Assert.Equal(last, Server.Now);
    }

    /// <summary>The game says that the time has changed, and begins a new session.</summary>
    async Task SetClock(double seconds, bool isClosed)
    {
        var last = Server.Now;
        Clock.MoveDate(seconds);
        if (isClosed)
            RestartServer();
        Assert.InRange(Server.Now, last, Math.Max(last, MachineTime) + 2);
        await LogIn(player.Salt);
    }

    async Task Pass(int seconds, bool isClosed)
    {
        var before = Server.Now;
        if (isClosed)
            Server.Dispose();
        Clock.Advance(TimeSpan.FromSeconds(seconds));
        if (isClosed)
            RestartServer();
        if (seconds < Day)
            Assert.InRange(Server.Now, before + seconds, before + seconds + 2);
        await LogIn(player.Salt);
    }
}
